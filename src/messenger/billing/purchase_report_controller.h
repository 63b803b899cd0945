#pragma once

#include "runtime/inject/components.h"

namespace bg {

class AppEvent;

/// Carries the purchases of AppEvent::REPORT_PURCHASE to the game server.
class PurchaseReportController final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void onReportPurchase(const AppEvent& event);
};

}  // namespace bg

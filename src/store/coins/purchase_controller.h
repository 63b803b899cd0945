#pragma once

#include "app/helpers/time_measure.h"
#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class AppEvent;

/// Shades the app while a coin purchase runs, and tracks how it ended and how long it took.
class PurchaseController final : public Object, public IDisposable {
 public:
  /// Creates the single instance. Later calls do nothing.
  static void create();

  PurchaseController();
  void dispose() override { subscriptions_.dispose(); }

 private:
  void began();
  void ended(const char* outcome);
  void gotStoreId(const AppEvent& event);

  Controls subscriptions_;
  TimeMeasure sinceBegin_;
  std::int32_t storeId_ = 0;
};

}  // namespace bg

#pragma once

#include "app/widgets/controls.h"
#include "runtime/inject/components.h"

namespace bg {

class CoinsStorePopup;

/// Loads the offer when the coins store popup comes onto the display, and gives it the answer.
class CoinsStoreMediator final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void added(CoinsStorePopup& popup);
  void removed(CoinsStorePopup& popup);

  Controls subscriptions_;
};

}  // namespace bg

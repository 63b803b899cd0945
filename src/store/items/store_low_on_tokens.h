#pragma once

#include "app/widgets/controls.h"

#include <cstdint>

namespace bg {

/// The small panel over an item that the player cannot afford. It leads to the coins store, and
/// goes once the player has more coins.
class StoreLowOnTokens final : public Container {
 public:
  /// On phones the panel lies over the store's close button, which is hidden meanwhile.
  explicit StoreLowOnTokens(Ref<DisplayObject> storeCloseBtn);

  void show();
  void hide();

 private:
  void showBalance();
  void balanceChanged();
  void buyClicked();

  const Ref<DisplayObject> storeCloseBtn_;
  Controls ui;
  std::int32_t balance_ = 0;  // as shown
};

}  // namespace bg

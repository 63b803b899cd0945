#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// The small panel over an item that the player cannot afford. It leads to the coins store.
class StoreLowOnTokens final : public Container {
 public:
  /// On phones the panel lies over the store's close button, which is hidden meanwhile.
  explicit StoreLowOnTokens(Ref<DisplayObject> storeCloseBtn);

  void show();
  void hide();

 private:
  void buyClicked();

  const Ref<DisplayObject> storeCloseBtn_;
  Controls ui;
};

}  // namespace bg

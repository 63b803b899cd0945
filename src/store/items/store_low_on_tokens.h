#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// The small panel over an item that the player cannot afford. It leads to the coins store.
class StoreLowOnTokens final : public Container {
 public:
  StoreLowOnTokens();

  void show();
  void hide() { setVisible(false); }

 private:
  void buyClicked();

  Controls ui;
};

}  // namespace bg

#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// The bubble "You're Leading!" below the Double button.
class DoublePromptPopup final : public Container {
 public:
  explicit DoublePromptPopup(Callback<> onClose);
  /// Takes the bubble off the board as well.
  void dispose();

 private:
  void close();

  const Callback<> onClose_;
  Controls ui;
};

}  // namespace bg

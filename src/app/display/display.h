#pragma once

#include "runtime/core/text.h"

namespace bg {

/// Full-screen control for the web edition. Phones and tablets are always full screen.
class Display final {
 public:
  /// Registers the page callback that leaves full screen.
  static void init();
  static void exitFullScreen();
  static void fullScreen();
  static bool isFullScreen();
  static Text disaplyState();

  static constexpr const char* NORMAL = "normal";
  static constexpr const char* FULL_SCREEN_INTERACTIVE = "fullScreenInteractive";
};

}  // namespace bg

#pragma once

#include "runtime/core/text.h"

namespace bg {

/// The whole screen, which the web edition can take and give back. Phones and tablets always have
/// it.
class Display final {
 public:
  /// Lets the hosting page end the full screen.
  static void init();
  static void exitFullScreen();
  static void fullScreen();
  static bool isFullScreen();
  static Text disaplyState();

  static constexpr const char* NORMAL = "normal";
  static constexpr const char* FULL_SCREEN_INTERACTIVE = "fullScreenInteractive";
};

}  // namespace bg

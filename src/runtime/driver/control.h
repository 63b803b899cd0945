#pragma once

#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <string>

namespace bg {

class Stage;

/// What a name means to somebody who plays from outside.
struct Control {
  Point place;          ///< where a tap on the stage reaches it
  std::string problem;  ///< why it cannot be tapped; empty when it can
};

/// Looks for what bears that name or shows that text. A path narrows it down: "popup/close_btn".
Control findControl(Stage& stage, const Text& path);

/// Whether anything bears that name or shows that text.
bool isShown(Stage& stage, const Text& path);

/// All that shows, one object a line.
std::string listTree(Stage& stage);

}  // namespace bg

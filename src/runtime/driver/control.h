#pragma once

#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <string>

namespace bg {

class Stage;

/// The result of looking up a control by name.
struct Control {
  Point place;          ///< a stage point at which a tap reaches it
  std::string problem;  ///< why it cannot be tapped; empty when it can
};

/// Finds a control by its name, text or class. A path narrows the search: "popup/close_btn".
Control findControl(Stage& stage, const Text& path);

/// The middle of the first object of that name, text or class on the screen. An Error when there is
/// none.
Point placeOf(Stage& stage, const Text& path);

/// Whether a visible object has that name, text or class.
bool isShown(Stage& stage, const Text& path);

/// The visible display tree, one object per line.
std::string listTree(Stage& stage);

}  // namespace bg

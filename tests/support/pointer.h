#pragma once

#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

namespace bg {

// What a player does and sees in the current world. A control is named as for the driver: by its
// automation id, the name of its art, or its text; a path is joined by "/".

/// Presses and releases the pointer. Throws when the control cannot be reached, or when half a
/// second must pass first, since the last tap at this place has uncovered it.
void tap(const Text& control);
void tapAt(Point onStage);
bool canTap(const Text& control);
bool sees(const Text& nameOrText);

}  // namespace bg

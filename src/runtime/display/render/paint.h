#pragma once

#include "runtime/display/geometry.h"

namespace bg {

class Canvas;
class DisplayObject;

/// Draws an object with all that shows of its children, as if its own point 0,0 stood where the
/// matrix puts it.
void paint(Canvas& canvas, const DisplayObject& object, const Matrix& moved, double alpha = 1);

}  // namespace bg

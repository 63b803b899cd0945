#pragma once

#include "runtime/display/geometry.h"

namespace bg {

class Canvas;
class DisplayObject;

/// Draws an object and its visible children under a transform.
void paint(Canvas& canvas, const DisplayObject& object, const Matrix& moved, double alpha = 1);

}  // namespace bg

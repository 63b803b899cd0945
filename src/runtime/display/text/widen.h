#pragma once

struct _cairo_surface;

namespace bg {

/// Widens what is drawn in a mask of one byte a pixel by a radius in pixels, its corners round.
/// Letters get their outline like this: to stroke them takes ten times as long.
void widen(_cairo_surface* mask, double radius);

}  // namespace bg

#pragma once

struct _cairo_surface;

namespace bg {

/// Dilates an 8-bit mask by a radius in pixels, with round corners. This outlines letters ten times
/// as fast as stroking them.
void widen(_cairo_surface* mask, double radius);

}  // namespace bg

/*
 * Gives picture sources a default hit test, which draws them onto a scratch canvas, and a change
 * notice that raises the version and redraws the stage.
 */
#include "runtime/display/picture_source.h"

#include "runtime/display/canvas.h"
#include "runtime/display/stage.h"
#include "runtime/world.h"

#include <cairo.h>

namespace bg {

bool PictureSource::hits(Point point) const {
  if (!bounds().contains(point)) return false;
  constexpr double closer = 64;  // so that the one pixel is a small spot
  Scratch scratch;
  cairo_scale(scratch, closer, closer);
  // Moves the tested point to the middle of the pixel: x = point.x lands at 64 * (0.5 / 64) = 0.5.
  cairo_translate(scratch, 0.5 / closer - point.x, 0.5 / closer - point.y);
  draw(scratch);
  return scratch.marked();
}

void PictureSource::changed() {
  ++version_;
  World::current().stage().invalidate();
}

}  // namespace bg

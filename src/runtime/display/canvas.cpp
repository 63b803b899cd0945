/*
 * Provides a one-pixel alpha surface and tells whether drawing left a mark on it.
 */
#include "runtime/display/canvas.h"

#include <cairo.h>

namespace bg {

namespace {

cairo_t* onePixel() {
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, 1, 1);
  cairo_t* cairo = cairo_create(surface);
  // The context keeps its own reference, so the surface lives until cairo_destroy().
  cairo_surface_destroy(surface);
  return cairo;
}

}  // namespace

Scratch::Scratch() : Canvas(onePixel()) {}

Scratch::~Scratch() {
  cairo_destroy(*this);
}

bool Scratch::marked() const {
  cairo_surface_t* surface = cairo_get_target(*this);
  cairo_surface_flush(surface);
  return *cairo_image_surface_get_data(surface) != 0;
}

}  // namespace bg

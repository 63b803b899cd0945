/*
 * Backs Scratch with an in-memory Cairo surface of one alpha byte per pixel, so that coverage can
 * be read back without colours.
 */
#include "runtime/display/render/canvas.h"

#include <cairo.h>

namespace bg {

namespace {

cairo_t* inMemory(int width, int height) {
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
  cairo_t* cairo = cairo_create(surface);
  // The context keeps its own reference, so destroying the context in ~Scratch also frees the
  // surface.
  cairo_surface_destroy(surface);
  return cairo;
}

}  // namespace

Scratch::Scratch(int width, int height) : Canvas(inMemory(width, height)) {}

Scratch::~Scratch() {
  cairo_destroy(*this);
}

bool Scratch::marked(int x, int y) const {
  cairo_surface_t* surface = cairo_get_target(*this);
  const int width = cairo_image_surface_get_width(surface);
  const int height = cairo_image_surface_get_height(surface);
  if (x < 0 || y < 0 || x >= width || y >= height) return false;
  cairo_surface_flush(surface);
  return cairo_image_surface_get_data(surface)[y * cairo_image_surface_get_stride(surface) + x] !=
         0;
}

}  // namespace bg

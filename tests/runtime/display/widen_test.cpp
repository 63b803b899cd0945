/*
 * Checks widen() on a cairo mask with a single set pixel: the result must be a soft-edged disc
 * around it, cut off at the mask's edge.
 */
#include "runtime/display/text/widen.h"

#include <cairo.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace bg {
namespace {

TEST(Widen, MakesADiscOfADotAndKeepsToItsLine) {
  constexpr int side = 21;
  constexpr int row = 9;
  constexpr int column = 18;  // the disc reaches over the edge
  constexpr double radius = 3.6;
  const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> mask(
      cairo_image_surface_create(CAIRO_FORMAT_A8, side, side), cairo_surface_destroy);
  unsigned char* const pixels = cairo_image_surface_get_data(mask.get());
  const int stride = cairo_image_surface_get_stride(mask.get());
  pixels[row * stride + column] = 255;
  cairo_surface_mark_dirty(mask.get());

  widen(mask.get(), radius);
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      // Full up to the radius, then falling to zero within one pixel: at distance 4 it is 4.6 - 4
      // = 0.6, so about 153 of 255.
      const double inside = radius + 1 - std::hypot(x - column, y - row);
      EXPECT_NEAR(pixels[y * stride + x], std::clamp(inside, 0.0, 1.0) * 255, 2) << x << ", " << y;
    }
  }
}

}  // namespace
}  // namespace bg

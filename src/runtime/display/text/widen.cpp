#include "runtime/display/text/widen.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <vector>

namespace bg {

namespace {

constexpr double widest = 32;      // a limit for downloaded art
constexpr std::size_t block = 16;  // pixels per vector operation
using Pixels16 = std::uint8_t __attribute__((vector_size(block)));
using Wide16 = std::uint16_t __attribute__((vector_size(2 * block)));
// g++ warns on 32-bit PCs that vectors are passed in another way than by other compilers. These
// stay within this file.
#pragma GCC diagnostic ignored "-Wpsabi"

Pixels16 load(const std::uint8_t* from) {
  Pixels16 pixels;
  std::memcpy(&pixels, from, block);
  return pixels;
}

Pixels16 larger(Pixels16 one, Pixels16 two) {
  return one > two ? one : two;
}

Pixels16 smaller(Pixels16 one, Pixels16 two) {
  return one < two ? one : two;
}

/// Sets each pixel of a mask to the maximum of itself and a weighted pixel of another.
void join(std::uint8_t* mask, const std::uint8_t* other, std::size_t size, double part) {
  const auto share = static_cast<std::uint16_t>(std::lround(part * 256));
  for (std::size_t i = 0; i < size; i += block) {
    Pixels16 added = load(other + i);
    if (share < 256) {
      added =
          __builtin_convertvector(__builtin_convertvector(added, Wide16) * share >> 8, Pixels16);
    }
    const Pixels16 both = larger(load(mask + i), added);
    std::memcpy(mask + i, &both, block);
  }
}

/// Closes one-pixel gaps, which would show as specks between the letters.
void closeGaps(std::uint8_t* mask, std::ptrdiff_t line, std::size_t size) {
  for (std::size_t i = 0; i < size; i += block) {
    const std::uint8_t* const here = mask + i;
    const Pixels16 across = smaller(load(here - 1), load(here + 1));
    const Pixels16 down = smaller(load(here - line), load(here + line));
    const Pixels16 closed = larger(load(here), larger(across, down));
    std::memcpy(mask + i, &closed, block);
  }
}

}  // namespace

void widen(cairo_surface_t* mask, double radius) {
  radius = std::min(radius, widest);
  cairo_surface_flush(mask);
  const int width = cairo_image_surface_get_width(mask);
  const int height = cairo_image_surface_get_height(mask);
  const int stride = cairo_image_surface_get_stride(mask);
  unsigned char* const pixels = cairo_image_surface_get_data(mask);

  // Each row is padded for what spreads beyond its ends.
  const int reach = static_cast<int>(radius) + 1;
  const std::ptrdiff_t line = width + reach;
  const auto size = static_cast<std::size_t>(line * height);
  const std::ptrdiff_t first = reach * (line + 1);
  std::vector<std::uint8_t> drawn(size + 2 * static_cast<std::size_t>(first) + block);
  for (int y = 0; y < height; ++y) {
    std::copy_n(pixels + y * stride, width, drawn.begin() + first + y * line);
  }
  std::vector<std::uint8_t> wider = drawn;  // widened to both sides, one more pixel per step
  std::vector<std::uint8_t> round = drawn;
  const auto share = [radius](int x, int y) { return radius + 1 - std::hypot(x, y); };
  for (int x = 0; x <= reach; ++x) {
    join(&wider[first], &drawn[first - x], size, 1);
    join(&wider[first], &drawn[first + x], size, 1);
    for (int y = -reach; y <= reach; ++y) {
      if (share(x, y) <= 0 || share(x + 1, y) >= 1) continue;  // the next one covers it
      join(&round[first], &wider[first + y * line], size, std::min(share(x, y), 1.0));
    }
  }
  closeGaps(&round[first], line, size);
  for (int y = 0; y < height; ++y) {
    std::copy_n(round.begin() + first + y * line, width, pixels + y * stride);
  }
  cairo_surface_mark_dirty(mask);
}

}  // namespace bg

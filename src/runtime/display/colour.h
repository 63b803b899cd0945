#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace bg {

/// A colour 0xAARRGGBB whose parts are multiplied by its opacity, as Cairo wants them.
inline std::uint32_t premultiplied(std::uint32_t colour) {
  const std::uint32_t alpha = colour >> 24;
  if (alpha == 255) return colour;
  const auto part = [&](int shift) {
    return (((colour >> shift) & 0xFF) * alpha + 127) / 255 << shift;
  };
  return alpha << 24 | part(16) | part(8) | part(0);
}

/// 255 over each opacity, times 0x10000: to divide takes most of the time.
inline constexpr auto INVERSE_ALPHA = [] {
  std::array<std::uint32_t, 256> factors{};
  for (std::uint32_t alpha = 1; alpha < 256; ++alpha) factors[alpha] = (255 << 16) / alpha;
  return factors;
}();

/// The same colour with its full parts again, as SDL wants them.
inline std::uint32_t straight(std::uint32_t colour) {
  const std::uint32_t alpha = colour >> 24;
  if (alpha == 255 || alpha == 0) return colour;
  const std::uint32_t factor = INVERSE_ALPHA[alpha];
  const auto part = [&](int shift) {
    return std::min(255U, (((colour >> shift) & 0xFF) * factor + 0x8000) >> 16) << shift;
  };
  return alpha << 24 | part(16) | part(8) | part(0);
}

}  // namespace bg

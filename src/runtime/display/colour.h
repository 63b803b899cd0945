#pragma once

#include <algorithm>
#include <cstdint>

namespace bg {

/// Converts 0xAARRGGBB to premultiplied alpha, as Cairo needs it.
inline std::uint32_t premultiplied(std::uint32_t colour) {
  const std::uint32_t alpha = colour >> 24;
  if (alpha == 255) return colour;
  const auto part = [&](int shift) {
    return (((colour >> shift) & 0xFF) * alpha + 127) / 255 << shift;
  };
  return alpha << 24 | part(16) | part(8) | part(0);
}

/// Converts back to straight alpha, as SDL needs it.
inline std::uint32_t straight(std::uint32_t colour) {
  const std::uint32_t alpha = colour >> 24;
  if (alpha == 255 || alpha == 0) return colour;
  const std::uint32_t factor = (255 << 16) / alpha;
  const auto part = [&](int shift) {
    return std::min(255U, (((colour >> shift) & 0xFF) * factor + 0x8000) >> 16) << shift;
  };
  return alpha << 24 | part(16) | part(8) | part(0);
}

}  // namespace bg

#pragma once

#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <span>

namespace bg {

/// The bytes as a zlib stream.
std::vector<std::uint8_t> compress(std::span<const std::uint8_t> bytes);
/// Decodes a zlib stream. Throws when it is broken, has trailing bytes, or exceeds the limit.
std::vector<std::uint8_t> decompress(std::span<const std::uint8_t> stream, std::size_t limit);

}  // namespace bg

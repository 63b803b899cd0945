#pragma once

#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <span>

namespace bg {

/// The bytes as a zlib stream.
std::vector<std::uint8_t> compress(std::span<const std::uint8_t> bytes);
/// Reads such a stream. An Error when it is broken, does not fill all that is given, or holds more
/// than the limit.
std::vector<std::uint8_t> decompress(std::span<const std::uint8_t> stream, std::size_t limit);

}  // namespace bg

#pragma once

#include "protocol/enumerations.h"

#include <cstdint>
#include <span>

namespace bg {

// Shared by the encoder and the decoder.

// Integers in this range are their own tag.
inline constexpr std::int32_t SMALL_MIN = -3;
inline constexpr std::int32_t SMALL_MAX = 100;
inline constexpr std::int32_t SMALL_START = EnumObjectType::HD_DO_SAVE_OBJECT + 1 - SMALL_MIN;

/// The XOR of all bytes.
std::uint8_t checksum(std::span<const std::uint8_t> bytes);

/// Converts between an enumeration and its index in EnumAllEnums; -1 and null when it has none.
std::int32_t wireNumber(const EnumType& type);
const EnumType* enumerationOf(std::int32_t wireNumber);

}  // namespace bg

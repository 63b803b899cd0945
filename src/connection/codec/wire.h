#pragma once

#include "protocol/enumerations.h"

#include <cstdint>
#include <span>

namespace bg {

// What both directions of the codec share.

// Integers in this range are their own tag.
inline constexpr std::int32_t SMALL_MIN = -3;
inline constexpr std::int32_t SMALL_MAX = 100;
inline constexpr std::int32_t SMALL_START = EnumObjectType::HD_DO_SAVE_OBJECT + 1 - SMALL_MIN;

/// All bytes, one exclusive-or the other.
std::uint8_t checksum(std::span<const std::uint8_t> bytes);

/// The place of an enumeration in EnumAllEnums, and back; -1 and null when it has none.
std::int32_t wireNumber(const EnumType& type);
const EnumType* enumerationOf(std::int32_t wireNumber);

}  // namespace bg

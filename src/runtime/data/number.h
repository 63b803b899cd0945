#pragma once

#include "runtime/core/text.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace bg {

/// The shortest text that reads back as the same number: 5, 0.5, 1e+21, 1.5e-7, NaN, -Infinity.
Text numberText(double number);

/// Parses the decimal number with which the text begins, and removes it from there. Too large a one
/// is infinite.
std::optional<double> takeNumber(std::string_view& text);

/// Parses a decimal number that spans the whole text.
std::optional<double> parseNumber(std::string_view text);

/// Cut toward zero and wrapped into 32 bits; NaN and the infinities give 0.
std::int32_t wrapToInt(double number);

/// Whether the number is whole and within 32 bits, however it is stored.
bool isInteger(double number);

}  // namespace bg

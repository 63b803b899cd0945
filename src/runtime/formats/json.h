#pragma once

#include "runtime/data/value.h"

#include <cstddef>
#include <string_view>

namespace bg {

/// What JSON from outside may ask of us.
struct JsonLimits {
  std::size_t depth = 200;
  std::size_t size = 32u << 20;   ///< of the text, in bytes
  std::size_t count = 1'000'000;  ///< of all values in it
};

/// Reads a JSON text. An Error tells what is wrong with it and where.
Value parseJson(std::string_view text, const JsonLimits& limits = {});

/// Writes a value as JSON, numbers in their shortest form. An Error names what JSON has no form
/// for.
Text jsonText(const Value& value);

}  // namespace bg

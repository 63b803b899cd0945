#pragma once

#include "runtime/data/value.h"

#include <cstddef>
#include <string_view>

namespace bg {

/// Limits for untrusted JSON.
struct JsonLimits {
  std::size_t depth = 200;
  std::size_t size = 32u << 20;   ///< of the text, in bytes
  std::size_t count = 1'000'000;  ///< of all values in it
};

/// Parses JSON. Throws an Error with the problem and its position.
Value parseJson(std::string_view text, const JsonLimits& limits = {});

/// Serialises to JSON, numbers in their shortest form. Throws for a value that JSON cannot hold.
Text jsonText(const Value& value);

}  // namespace bg

#pragma once

#include "runtime/core/text.h"

#include <string_view>

namespace bg {

/// A text in capitals, as far as its script has them.
Text upperCase(std::string_view text);

/// A technical name in small letters: only A to Z change, in every country.
Text lowerCase(std::string_view name);

}  // namespace bg

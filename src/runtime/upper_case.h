#pragma once

#include "runtime/text.h"

#include <string_view>

namespace bg {

/// A text in capitals, as far as its script has them.
Text upperCase(std::string_view text);

}  // namespace bg

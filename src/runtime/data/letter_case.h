#pragma once

#include "runtime/core/text.h"

#include <string_view>

namespace bg {

/// Converts to upper case, in any script.
Text upperCase(std::string_view text);

/// Converts A to Z to lower case, independent of the locale; for technical names.
Text lowerCase(std::string_view name);

}  // namespace bg

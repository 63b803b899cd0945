#pragma once

#include "runtime/core/text.h"

#include <string_view>

namespace bg {

/// The MD5 digest of a text's bytes, as 32 lower-case hexadecimal digits.
Text md5(std::string_view text);

}  // namespace bg

#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <string_view>

namespace bg {

Text base64Text(const Bytes& bytes);
/// Reads such a text; characters that have no place in one are passed over.
Bytes base64Bytes(std::string_view text);

}  // namespace bg

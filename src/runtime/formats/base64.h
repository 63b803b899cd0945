#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <string_view>

namespace bg {

Text base64Text(const Bytes& bytes);
/// Decodes Base64, skipping invalid characters.
Bytes base64Bytes(std::string_view text);

}  // namespace bg

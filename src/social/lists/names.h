#pragma once

#include "runtime/core/text.h"

#include <string_view>

namespace bg {

/// Players' names in lists. Limits count characters, not bytes.
namespace Names {

/// The first name; if that exceeds the limit, its first 7 characters and "..".
Text firstWord(std::string_view name, std::size_t limit);
/// The whole name if it is within the limit, else `firstWord`.
Text shorten(std::string_view name, std::size_t limit);
/// Whether the name contains the search text, ignoring case.
bool matches(std::string_view name, std::string_view search);

}  // namespace Names

}  // namespace bg

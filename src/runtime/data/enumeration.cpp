/*
 * Finds an enumeration member by a linear, case-sensitive search; a name's position in the table
 * is its ordinal.
 */
#include "runtime/data/enumeration.h"

#include <algorithm>

namespace bg {

EnumMember EnumType::find(std::string_view member) const {
  const auto found = std::find(names.begin(), names.end(), member);
  if (found == names.end()) return {};
  return {this, static_cast<std::int32_t>(found - names.begin())};
}

}  // namespace bg

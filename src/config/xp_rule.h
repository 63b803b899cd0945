#pragma once

#include "runtime/data/record.h"

#include <string_view>

namespace bg {

/// What an action of a match earns in experience.
struct XpRule {
  std::int32_t id = 0;  ///< by which the server knows the action
  Text name;
  std::int32_t xp = 0;

  /// The current rule of that name; null when the action earns nothing.
  static const XpRule* getRule(std::string_view name);
};
FIELDS(XpRule, id, name, xp)

}  // namespace bg

#pragma once

#include "runtime/data/record.h"

#include <string_view>

namespace bg {

/// The XP that an action in a match earns.
struct XpRule {
  std::int32_t id = 0;  ///< the server's id of the action
  Text name;
  std::int32_t xp = 0;

  /// The current rule of that name; null when the action earns nothing.
  static const XpRule* getRule(std::string_view name);
};
FIELDS(XpRule, id, name, xp)

}  // namespace bg

/*
 * Searches the loaded rules by name; the first match wins, and the pointer leads to the rule
 * itself, not a copy.
 */
#include "config/xp_rule.h"

#include "config/static_config.h"

namespace bg {

const XpRule* XpRule::getRule(std::string_view name) {
  for (const XpRule& rule : StaticConfig->config->xp_rules) {
    if (rule.name == name) return &rule;
  }
  return nullptr;
}

}  // namespace bg

/*
 * Looks up the translation of a text and fills in its placeholders.
 */
#include "app/helpers/i18n.h"

#include "framework/texts.h"
#include "runtime/core/per_world.h"

#include <unordered_map>

namespace bg {

namespace {
const PerWorld<std::unordered_map<std::string, Text>> translations;
}

void I18n::addVar(std::string_view key, const Text& value) {
  // A later value for the same key replaces the earlier one.
  translations->insert_or_assign(std::string(key), value);
}

Text I18n::getVar(const Text& key, const Dict& replacement) {
  const auto found = translations->find(key);
  // A translation stored as null counts as missing.
  const bool translated = found != translations->end() && !found->second.isNull();
  return StaticFunctions::fillIn(translated ? found->second : key, replacement);
}

}  // namespace bg

#include "app/helpers/i18n.h"

#include "framework/qdrjson.h"
#include "framework/texts.h"
#include "runtime/per_world.h"

#include <unordered_map>

namespace bg {

namespace {
const PerWorld<std::unordered_map<std::string, Text>> translations;
}

void I18n::addVar(std::string_view key, const Text& value) {
  translations->insert_or_assign(std::string(key), value);
}

Text I18n::getVar(const Text& key, const Dict& replacement) {
  const auto found = translations->find(key);
  Text text = found == translations->end() || found->second.isNull() ? key : found->second;
  if (replacement.isNull()) return text;
  for (const auto& [name, value] : replacement) {
    const Text filled = value.isText() ? value.as<Text>() : QDRJSON::stringify(value);
    text = StaticFunctions::replaceAll(text, "$" + name + "$", filled);
  }
  return text;
}

}  // namespace bg

#pragma once

#include "runtime/data/dict.h"
#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// Translated texts. The key is the English text, which is also the fallback.
///
///     I18n::getVar("Bonus $$bonus$ coins", {{"bonus", 250}})  // Bonus $250 coins
class I18n final {
 public:
  static void addVar(std::string_view key, const Text& value);
  /// Replaces each "$name$" with the value of that name; unknown names stay unchanged.
  static Text getVar(const Text& key, const Dict& replacement = {});
};

}  // namespace bg

#pragma once

#include "runtime/data/dict.h"
#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// The game's texts in the player's language. The key of each is the English text, which stands
/// where there is no translation.
///
///     I18n::getVar("Bonus $$bonus$ coins", {{"bonus", 250}})  // Bonus $250 coins
class I18n final {
 public:
  static void addVar(std::string_view key, const Text& value);
  /// Each "$name$" becomes the value of that name; what has none stays as it stands.
  static Text getVar(const Text& key, const Dict& replacement = {});
};

}  // namespace bg

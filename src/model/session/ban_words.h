#pragma once

#include "runtime/data/value.h"

namespace bg {

/// The censor of the chat lines that the player types.
namespace BanWords {

/// Each word is a pattern; one that does not compile is taken literally. A list without words
/// leaves the earlier ones in force.
void init(const List<Value>& words);
/// Replaces every banned word by "***", in any letter case and inside longer words too.
Text censor(const Text& text);

}  // namespace BanWords

}  // namespace bg

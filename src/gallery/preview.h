#pragma once

#include "runtime/display/container.h"

namespace bg {

/// What the game may write into the texts of a symbol.
enum class Wording { Drawn, Long, Hebrew };

/// An English text in these words.
Text reword(const Text& text, Wording wording);

/// Writes into all texts that have a name, and makes smaller what does not fit, as the game does.
void preview(Container& symbol, Wording wording = Wording::Drawn);

}  // namespace bg

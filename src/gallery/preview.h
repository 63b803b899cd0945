#pragma once

#include "runtime/display/container.h"

namespace bg {

/// The kinds of sample text for a symbol's fields.
enum class Wording { Drawn, Long, Hebrew };

/// Converts an English text to that kind.
Text reword(const Text& text, Wording wording);

/// Fills all named text fields and shrinks what does not fit, as the game does.
void preview(Container& symbol, Wording wording = Wording::Drawn);

}  // namespace bg

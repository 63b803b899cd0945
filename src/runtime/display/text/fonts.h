#pragma once

#include "runtime/core/text.h"

struct _PangoContext;

namespace bg {

/// The fonts that the game brings along.
class Fonts {
 public:
  /// Stands in for a font that is not there.
  static constexpr const char* DEFAULT = "Rubik";

  /// Whether a font is there and has every character of a text.
  static bool covers(const Text& font, const Text& text);

  /// What texts are laid out with; only the machine itself uses it.
  static _PangoContext* context();
};

}  // namespace bg

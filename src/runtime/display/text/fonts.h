#pragma once

#include "runtime/core/text.h"

struct _PangoContext;

namespace bg {

/// The fonts that ship with the game.
class Fonts {
 public:
  /// The fallback for a missing font.
  static constexpr const char* DEFAULT = "Rubik";

  /// Whether a font exists and has every character of a text.
  static bool covers(const Text& font, const Text& text);

  /// The layout context; for the runtime only.
  static _PangoContext* context();
  /// One that also has the fonts of the device, which are read at the first call.
  static _PangoContext* deviceContext();
};

}  // namespace bg

#pragma once

#include "runtime/display/text/text_field.h"

namespace bg {

/// A text in the look that the developer tools share: light on black, and sized to its text.
inline Ref<TextField> makeToolText(const Text& text) {
  const auto field = make<TextField>(
      text, TextFormat{.font = "Verdana", .size = 14, .bold = true, .colour = 0xEFF3EF});
  field->setBackground(0x000000);
  return field;
}

}  // namespace bg

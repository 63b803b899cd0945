/*
 * Combines two formats member by member, the given one taking precedence.
 */
#include "runtime/display/text/text_format.h"

namespace bg {

TextFormat TextFormat::with(const TextFormat& other) const {
  // Tests whether a member is set, not its value: {.bold = false} over {.size = 20, .bold = true}
  // gives size 20 and not bold.
  const auto either = [](const auto& given, const auto& old) { return given ? given : old; };
  return {.font = either(other.font, font),
          .size = either(other.size, size),
          .bold = either(other.bold, bold),
          .colour = either(other.colour, colour),
          .alpha = either(other.alpha, alpha),
          .underline = either(other.underline, underline),
          .align = either(other.align, align),
          .leftMargin = either(other.leftMargin, leftMargin),
          .rightMargin = either(other.rightMargin, rightMargin),
          .leading = either(other.leading, leading)};
}

}  // namespace bg

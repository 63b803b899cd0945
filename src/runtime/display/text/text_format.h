#pragma once

#include "runtime/core/text.h"

#include <cstdint>
#include <optional>

namespace bg {

enum class TextAlign { Left, Center, Right, Justify };

/// A text format. Unset members are left unchanged: `field->format({.size = 20, .bold = true})`.
struct TextFormat {
  std::optional<Text> font;
  std::optional<double> size;  ///< in units of the field
  std::optional<bool> bold;
  std::optional<std::uint32_t> colour;  ///< 0xRRGGBB
  std::optional<double> alpha;
  std::optional<bool> underline;
  /// Applies to whole paragraphs.
  std::optional<TextAlign> align;
  std::optional<double> leftMargin;
  std::optional<double> rightMargin;
  std::optional<double> leading;  ///< extra space between lines

  /// This format, overridden by what the other sets.
  TextFormat with(const TextFormat& other) const;
  friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

}  // namespace bg

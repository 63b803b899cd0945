#pragma once

#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>

namespace bg {

namespace StaticFunctions {

/// A random integer in [fromInclusive, toExclusive).
std::int32_t random(std::int32_t fromInclusive, std::int32_t toExclusive);

inline bool startsWith(std::string_view text, std::string_view start) {
  return text.starts_with(start);
}
inline bool endsWith(std::string_view text, std::string_view suffix) {
  return text.ends_with(suffix);
}

/// A blank, a tab or a line break.
bool isEmptyChar(std::string_view character);
/// Strips such characters from both ends; null stays null.
Text trim(const Text& text);

/// The start of a text, in UTF-16 units, without half of a character at its end.
Text firstUnits(const Text& text, std::size_t units);

Text replaceAll(const Text& text, std::string_view searchFor, std::string_view replaceWith);
Text replaceLastOccurance(const Text& text, std::string_view searchFor,
                          std::string_view replaceWith);
/// Replaces each $name$ with the value of that name; unknown names stay unchanged.
Text fillIn(const Text& text, const Dict& replacement);
/// Splits at the first or last delimiter. A missing delimiter is reported as a fatal error, without
/// throwing.
std::pair<Text, Text> splitInTwo(const Text& text, std::string_view searchFor, bool isLast = false);

/// Splits at each delimiter; returns at least one piece, which may be empty.
List<Text> split(std::string_view text, char mark);

/// Pads with leading zeros, or trailing blanks, to one more than that length.
Text prefixZeros(const Text& text, std::int32_t toLen);
Text suffixSpaces(const Text& text, std::int32_t toLen);

/// A text as it is, any other value in its text form.
Text textOf(const Value& value);
/// Joins texts with a separator.
template <class Texts>
Text join(const Texts& texts, std::string_view separator) {
  std::string joined;
  for (const Text& text : texts) {
    if (&text != &*texts.begin()) joined += separator;
    joined += text;
  }
  return joined;
}

/// One line per distinct text with its count, the most frequent first.
List<Text> sortAndCountOccurrences(List<Text> texts);

/// Days from a date to now; NaN for an invalid date.
double getTotalDaysSince(std::string_view date);

}  // namespace StaticFunctions

namespace General {

using StaticFunctions::endsWith;
using StaticFunctions::random;
using StaticFunctions::startsWith;
using StaticFunctions::trim;

/// Parses a plain decimal integer; anything else throws, naming the last valid field.
std::int32_t string2Int(const Text& text, const Value& lastCorrectField = {});

Text escapeHTML(const Text& message);
Text unescapeHTML(const Text& message);

/// Converts a double to its high and low 32 bits, and back.
std::pair<std::int32_t, std::int32_t> double2Ints(double number);
double ints2Double(std::int32_t high, std::int32_t low);

}  // namespace General

namespace RT3_vs_RT2 {

/// [1,255]
Text byteArr2Str(const Bytes& bytes);
/// The local time of day.
Text getTimeString();

}  // namespace RT3_vs_RT2

}  // namespace bg

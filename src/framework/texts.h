#pragma once

#include "runtime/data/value.h"

#include <cstdint>
#include <string_view>
#include <utility>

namespace bg {

namespace StaticFunctions {

/// A whole number from the first bound up to, but never, the second.
std::int32_t random(std::int32_t fromInclusive, std::int32_t toExclusive);

inline bool startsWith(std::string_view text, std::string_view start) {
  return text.starts_with(start);
}
inline bool endsWith(std::string_view text, std::string_view suffix) {
  return text.ends_with(suffix);
}

/// A blank, a tab or a line break.
bool isEmptyChar(std::string_view character);
/// Without such characters at both ends; null stays null.
Text trim(const Text& text);

Text replaceAll(const Text& text, std::string_view searchFor, std::string_view replaceWith);
Text replaceLastOccurance(const Text& text, std::string_view searchFor,
                          std::string_view replaceWith);
/// Each $name$ becomes the value of that name; what has none stays as it stands.
Text fillIn(const Text& text, const Dict& replacement);
/// What stands before and after the first mark, or the last one. A text without it is a fatal
/// error, which throws nothing.
std::pair<Text, Text> splitInTwo(const Text& text, std::string_view searchFor, bool isLast = false);

/// The pieces between the marks; at least one, which may be empty.
List<Text> split(std::string_view text, char mark);

/// Fills up with zeros in front, or blanks behind, to one more than that length.
Text prefixZeros(const Text& text, std::int32_t toLen);
Text suffixSpaces(const Text& text, std::int32_t toLen);

/// A text as it is, any other value in its text form.
Text textOf(const Value& value);
/// The texts of a list in one, with a separator between them.
template <class Texts>
Text join(const Texts& texts, std::string_view separator) {
  std::string joined;
  for (const Text& text : texts) {
    if (&text != &*texts.begin()) joined += separator;
    joined += text;
  }
  return joined;
}

/// A line for each different text with its count, the most frequent first.
List<Text> sortAndCountOccurrences(List<Text> texts);

/// Days from a date to now; NaN when it is none.
double getTotalDaysSince(std::string_view date);

}  // namespace StaticFunctions

namespace General {

using StaticFunctions::endsWith;
using StaticFunctions::random;
using StaticFunctions::startsWith;
using StaticFunctions::trim;

/// Reads an integer in plain decimal; anything else fails, naming the last field that was right.
std::int32_t string2Int(const Text& text, const Value& lastCorrectField = {});

Text escapeHTML(const Text& message);
Text unescapeHTML(const Text& message);

/// A number as the two halves of its 64 bits, the one with the sign first, and back.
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

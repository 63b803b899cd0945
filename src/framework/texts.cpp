/*
 * Provides the text helpers of the framework: trimming, replacing, splitting, padding, counting,
 * and HTML escaping, along with conversions of numbers, dates and bytes. Most are pure functions
 * built on replaceAll and splitInTwo, while random numbers and the current time come from the
 * current world. Lengths for cutting and padding are counted in UTF-16 units, whereas searching
 * works on the bytes of the text.
 */
#include "framework/texts.h"

#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/qdrjson.h"
#include "framework/records/xml_serializer.h"
#include "runtime/data/date.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <map>

namespace bg {

namespace StaticFunctions {

namespace {
constexpr std::string_view EMPTY_CHARS = " \n\t\r";
}

std::int32_t random(std::int32_t fromInclusive, std::int32_t toExclusive) {
  // Taken as double because the difference of two ints can overflow. For 1 to 7 the range is 6,
  // and a draw of 0.5 gives floor(3) + 1 = 4.
  const double range = static_cast<double>(toExclusive) - fromInclusive;
  return wrapToInt(std::floor(range * World::current().random().next()) + fromInclusive);
}

bool isEmptyChar(std::string_view character) {
  return character.size() == 1 && EMPTY_CHARS.find(character) != EMPTY_CHARS.npos;
}

Text trim(const Text& text) {
  const std::size_t start = text.find_first_not_of(EMPTY_CHARS);
  // A null text stays null, while one of blanks only becomes empty.
  if (start == text.npos) return text.isNull() ? Text() : Text("");
  return text.substr(start, text.find_last_not_of(EMPTY_CHARS) + 1 - start);
}

Text firstUnits(const Text& text, std::size_t units) {
  // A text never has more UTF-16 units than bytes, so a short one needs no conversion.
  if (text.size() <= units) return text;
  std::u16string start = toUnits(text).substr(0, units);
  // A cut through a surrogate pair leaves its first half at the end; dropping it makes the result
  // one unit shorter than asked for.
  if (!start.empty() && (start.back() & 0xFC00) == 0xD800) start.pop_back();
  return fromUnits(start);
}

Text replaceAll(const Text& text, std::string_view searchFor, std::string_view replaceWith) {
  // An empty search text is found at every position, so the loop below would never end.
  if (searchFor.empty()) return text;
  Text result = text;
  for (std::size_t at = result.find(searchFor); at != result.npos;
       at = result.find(searchFor, at + replaceWith.size())) {
    result.replace(at, searchFor.size(), replaceWith);
  }
  return result;
}

Text fillIn(const Text& text, const Dict& replacement) {
  if (replacement.isNull()) return text;
  Text result = text;
  for (const auto& [name, value] : replacement) {
    // Names are filled one after another, so a placeholder inside a value is filled too when its
    // name comes later.
    result = replaceAll(result, "$" + name + "$", textOf(value));
  }
  return result;
}

Text replaceLastOccurance(const Text& text, std::string_view searchFor,
                          std::string_view replaceWith) {
  const auto [before, after] = splitInTwo(text, searchFor, true);
  return before + std::string(replaceWith) + after;
}

std::pair<Text, Text> splitInTwo(const Text& text, std::string_view searchFor, bool isLast) {
  const std::size_t at = isLast ? text.rfind(searchFor) : text.find(searchFor);
  if (at != text.npos) return {text.substr(0, at), text.substr(at + searchFor.size())};
  MyErrorHandler::throwError("Did not find searchFor=" + std::string(searchFor) +
                             " in string=" + text);
  // Reached only if throwError returns. The second part then starts at searchFor.size() - 1, so a
  // mark of one character leaves the whole text there.
  return {"", text.substr(std::min(text.size(), std::max<std::size_t>(searchFor.size(), 1) - 1))};
}

List<Text> split(std::string_view text, char mark) {
  std::vector<Text> pieces;
  // The bound is inclusive so that a mark at the end yields a last empty piece: "a,b," gives "a",
  // "b" and "". An empty text gives one empty piece.
  for (std::size_t from = 0; from <= text.size();) {
    const std::size_t to = std::min(text.find(mark, from), text.size());
    pieces.emplace_back(text.substr(from, to - from));
    from = to + 1;
  }
  return List<Text>(std::move(pieces));
}

Text prefixZeros(const Text& text, std::int32_t toLen) {
  const auto length = static_cast<std::int32_t>(unitCount(text));
  // The result has at least toLen + 1 units: "7" with toLen 2 becomes "007". Longer texts are not
  // cut.
  return std::string(static_cast<std::size_t>(std::max(toLen + 1 - length, 0)), '0') + text;
}

Text suffixSpaces(const Text& text, std::int32_t toLen) {
  const auto length = static_cast<std::int32_t>(unitCount(text));
  return text + std::string(static_cast<std::size_t>(std::max(toLen + 1 - length, 0)), ' ');
}

Text textOf(const Value& value) {
  return value.isText() ? value.as<Text>() : QDRJSON::logText(value);
}

List<Text> sortAndCountOccurrences(List<Text> texts) {
  // Sorting brings equal texts together, so each run can be counted as one. The map then orders by
  // falling count, and equal counts keep the order of the texts: b, a, b gives 2 for "b", then 1
  // for "a".
  std::sort(texts.edit().begin(), texts.edit().end(), lessByUnits);
  std::multimap<std::int32_t, Text, std::greater<>> counted;
  for (auto text = texts.begin(); text != texts.end();) {
    const auto next = std::find_if(text, texts.end(), [&](const Text& t) { return t != *text; });
    const auto count = static_cast<std::int32_t>(next - text);
    counted.emplace(count, std::to_string(count) + " occurrences of: " + *text);
    text = next;
  }
  List<Text> lines = List<Text>::make();
  for (const auto& [count, line] : counted) lines.add(line);
  return lines;
}

double getTotalDaysSince(std::string_view date) {
  constexpr double DAY = 24 * 60 * 60 * 1000;
  // The result keeps its fraction, so 36 hours give 1.5, and a date in the future gives a negative
  // number.
  return (World::current().clock().date().milliseconds - parseDate(date).milliseconds) / DAY;
}

}  // namespace StaticFunctions

namespace General {

using StaticFunctions::replaceAll;

std::int32_t string2Int(const Text& text, const Value& lastCorrectField) {
  const std::int32_t number = wrapToInt(parseNumber(text).value_or(0));
  // Writing the number out again must give the same text, which rejects an empty text, "007",
  // "5.0" and values outside the int range.
  assert_(std::to_string(number) == std::string_view(text), "Illegal integer! string=", text,
          "lastCorrectField", lastCorrectField);
  return number;
}

Text escapeHTML(const Text& message) {
  // The line breaks are replaced after the escaping, which would otherwise escape the inserted
  // tags as well.
  return replaceAll(XMLSerializer::escapeXML(message), "\n", "<br/>");
}

Text unescapeHTML(const Text& message) {
  Text text = message;
  // The order matters. Raw line breaks and double blanks are reduced before the break tags become
  // real line breaks, and the ampersand comes last so that &amp;lt; ends as &lt; and is not
  // decoded twice. Each pair of blanks is halved once, so four blanks leave two.
  for (const auto& [from, to] : {std::pair{"\n", " "},
                                 {"  ", " "},
                                 {"<br/>", "\n"},
                                 {"&lt;", "<"},
                                 {"&gt;", ">"},
                                 {"&amp;", "&"}}) {
    text = replaceAll(text, from, to);
  }
  return text;
}

std::pair<std::int32_t, std::int32_t> double2Ints(double number) {
  const auto bits = std::bit_cast<std::uint64_t>(number);
  // The upper half comes first: 1.0 gives 1072693248 and 0.
  return {static_cast<std::int32_t>(bits >> 32), static_cast<std::int32_t>(bits)};
}

double ints2Double(std::int32_t high, std::int32_t low) {
  // Both halves pass through unsigned types, because a negative low half would otherwise be
  // sign-extended and overwrite the upper 32 bits with ones.
  return std::bit_cast<double>(static_cast<std::uint64_t>(static_cast<std::uint32_t>(high)) << 32 |
                               static_cast<std::uint32_t>(low));
}

}  // namespace General

namespace RT3_vs_RT2 {

Text byteArr2Str(const Bytes& bytes) {
  return QDRJSON::stringify(List<Value>(std::vector<Value>(bytes.begin(), bytes.end())));
}

Text getTimeString() {
  return timeText(World::current().clock().date());
}

}  // namespace RT3_vs_RT2

}  // namespace bg

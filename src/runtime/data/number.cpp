/*
 * Converts numbers to text and back, and narrows doubles to 32-bit integers. Writing takes the
 * shortest round-trip digits from std::to_chars and lays them out anew; reading finds the end of
 * the number by hand and leaves only the conversion to g_ascii_strtod, so neither depends on the
 * locale.
 */
#include "runtime/data/number.h"

#include <glib.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <string>

namespace bg {

Text numberText(double number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
  // Catches -0 as well, which loses its sign here.
  if (number == 0) return "0";
  if (number < 0) return "-" + numberText(-number);

  char buffer[32];
  const auto end =
      std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::scientific).ptr;
  const std::string_view shortest(buffer, static_cast<std::size_t>(end - buffer));
  const std::size_t mark = shortest.find('e');
  const int exponent = std::stoi(std::string(shortest.substr(mark + 1)));
  std::string digits(1, shortest[0]);
  if (mark > 1) digits += shortest.substr(2, mark - 2);

  const int count = static_cast<int>(digits.size());
  // Where the decimal point falls among the digits: 1234.5 has exponent 3, so it follows the
  // fourth digit; 0.05 has exponent -2, which gives -1, so one zero goes between "0." and the 5.
  const int point = exponent + 1;
  // 1e20 and 0.000001 are the outermost powers of ten written in full; 1e21 and 1e-7 take an
  // exponent.
  if (point > 21 || point < -5) {
    if (count > 1) digits.insert(1, ".");
    return digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));
  }
  if (point <= 0) return "0." + std::string(static_cast<std::size_t>(-point), '0') + digits;
  if (point >= count) return digits + std::string(static_cast<std::size_t>(point - count), '0');
  return digits.insert(static_cast<std::size_t>(point), ".");
}

// Not by std::from_chars, which the C++ library of phones lacks for double. GLib would also take
// blanks, "inf" and "0x1", and needs a text that ends with a 0 byte.
std::optional<double> takeNumber(std::string_view& text) {
  std::size_t end = 0;
  const auto skip = [&](std::string_view letters) {
    const bool isThere = end < text.size() && letters.find(text[end]) != letters.npos;
    if (isThere) ++end;
    return isThere;
  };
  const auto skipDigits = [&] {
    const std::size_t start = end;
    while (end < text.size() && g_ascii_isdigit(text[end])) ++end;
    return end > start;
  };
  skip("-");
  const bool hasWhole = skipDigits();
  // A point needs digits on one side only, so "5." and ".5" are both taken whole.
  const bool hasFraction = skip(".") && skipDigits();
  if (!hasWhole && !hasFraction) return std::nullopt;
  const std::size_t mantissaEnd = end;
  if (skip("eE")) {
    skip("+-");
    // Without digits the "e" is no exponent: "2em" gives 2 and leaves "em" in the text.
    if (!skipDigits()) end = mantissaEnd;
  }
  const std::string number(text.substr(0, end));
  text.remove_prefix(end);
  return g_ascii_strtod(number.c_str(), nullptr);
}

std::optional<double> parseNumber(std::string_view text) {
  if (text.starts_with('+')) text.remove_prefix(1);
  const std::optional<double> number = takeNumber(text);
  return text.empty() ? number : std::nullopt;
}

std::int32_t wrapToInt(double number) {
  if (!std::isfinite(number)) return 0;
  constexpr double RANGE = 4294967296.0;
  double rest = std::fmod(std::trunc(number), RANGE);
  // Moves a negative remainder into the unsigned range: -1 becomes 4294967295, which the casts
  // turn back into -1.
  if (rest < 0) rest += RANGE;
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(rest));
}

bool isInteger(double number) {
  // NaN fails these comparisons, so it is no integer.
  return number >= std::numeric_limits<std::int32_t>::min() &&
         number <= std::numeric_limits<std::int32_t>::max() && std::trunc(number) == number;
}

}  // namespace bg

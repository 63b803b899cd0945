#include "runtime/data/number.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <string>

namespace bg {

Text numberText(double number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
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
  const int point = exponent + 1;
  if (point > 21 || point < -5) {
    if (count > 1) digits.insert(1, ".");
    return digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));
  }
  if (point <= 0) return "0." + std::string(static_cast<std::size_t>(-point), '0') + digits;
  if (point >= count) return digits + std::string(static_cast<std::size_t>(point - count), '0');
  return digits.insert(static_cast<std::size_t>(point), ".");
}

std::optional<double> parseNumber(std::string_view text) {
  if (!text.empty() && text.front() == '+') text.remove_prefix(1);
  const std::size_t first = text.find_first_of("0123456789.");
  if (first > 1 || (first == 1 && text.front() != '-')) return std::nullopt;
  double number = 0;
  const char* end = text.data() + text.size();
  const auto [stop, failure] = std::from_chars(text.data(), end, number);
  if (stop != end || failure == std::errc::invalid_argument) return std::nullopt;
  if (failure == std::errc::result_out_of_range) {
    const bool tiny = text.find("e-") != text.npos || text.find("E-") != text.npos;
    number = tiny ? 0 : std::numeric_limits<double>::infinity();
    return text.front() == '-' ? -number : number;
  }
  return number;
}

std::int32_t wrapToInt(double number) {
  if (!std::isfinite(number)) return 0;
  constexpr double RANGE = 4294967296.0;
  double rest = std::fmod(std::trunc(number), RANGE);
  if (rest < 0) rest += RANGE;
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(rest));
}

bool isInteger(double number) {
  return number >= std::numeric_limits<std::int32_t>::min() &&
         number <= std::numeric_limits<std::int32_t>::max() && std::trunc(number) == number;
}

}  // namespace bg

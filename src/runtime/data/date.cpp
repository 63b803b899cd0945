/*
 * Formats and parses dates through the C library in the process's local time zone, converting
 * between its whole seconds and the milliseconds that a date holds.
 */
#include "runtime/data/date.h"

#include <array>
#include <cmath>
#include <ctime>
#include <limits>

namespace bg {

namespace {

std::tm localTime(Date date) {
  // Rounding down keeps times before 1970 in the right second: -500 ms becomes -1, where a plain
  // cast would give 0.
  const auto seconds = static_cast<std::time_t>(std::floor(date.milliseconds / 1000));
  std::tm parts{};
  localtime_r(&seconds, &parts);
  return parts;
}

}  // namespace

Text dateText(Date date) {
  const std::tm parts = localTime(date);
  std::array<char, 64> text{};
  return {text.data(),
          std::strftime(text.data(), text.size(), "%a %b %d %H:%M:%S GMT%z %Y", &parts)};
}

Text timeText(Date date) {
  const std::tm parts = localTime(date);
  std::array<char, 16> text{};
  return {text.data(), std::strftime(text.data(), text.size(), "%H:%M:%S", &parts)};
}

std::int32_t localDay(Date date) {
  constexpr double SECONDS_IN_A_DAY = 24 * 60 * 60;
  const auto offset = static_cast<double>(localTime(date).tm_gmtoff);
  // With an offset of 3600, 23:30 UTC on the first day is 84600 + 3600 = 88200 seconds, which is
  // day 1.
  return static_cast<std::int32_t>(
      std::floor((date.milliseconds / 1000 + offset) / SECONDS_IN_A_DAY));
}

Date parseDate(std::string_view text) {
  const std::string copy(text);
  for (const char* form : {"%Y-%m-%d", "%Y/%m/%d", "%m/%d/%Y"}) {
    std::tm parts{};
    // Lets mktime work out whether daylight saving time applies on that date.
    parts.tm_isdst = -1;
    const char* end = strptime(copy.c_str(), form, &parts);
    if (end != nullptr && (*end == ' ' || *end == 'T')) end = strptime(end + 1, "%T", &parts);
    // Text left over after the date or time rules this form out, and the next is tried from the
    // start.
    if (end == nullptr || *end != 0) continue;
    return {static_cast<double>(std::mktime(&parts)) * 1000};
  }
  return {std::numeric_limits<double>::quiet_NaN()};
}

}  // namespace bg

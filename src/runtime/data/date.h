#pragma once

#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// The date in local time, as in logs and reports: Sat Dec 26 05:44:04 GMT+0100 2026.
Text dateText(Date date);

/// The local time of day: 05:44:04.
Text timeText(Date date);

/// The day of the local calendar, as a number: 0 is the first of January 1970.
std::int32_t localDay(Date date);

/// Reads 2026-12-26, 2026/12/26 and 12/26/2026, alone or before a time of day, as local time. NaN
/// when the text is none of these.
Date parseDate(std::string_view text);

}  // namespace bg

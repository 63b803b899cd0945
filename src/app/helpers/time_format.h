#pragma once

#include "runtime/core/text.h"

namespace bg {

/// Formats seconds as a clock does.
namespace TimeFormat {

enum DetailLevel {
  SECONDS,  ///< 5
  MINUTES,  ///< 6:40, for less than an hour
  HOURS,    ///< 01:06:40
};

Text formatTime(double time, DetailLevel detailLevel = HOURS);

}  // namespace TimeFormat

}  // namespace bg

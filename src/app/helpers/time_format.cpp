/*
 * Splits seconds into hours, minutes and seconds and joins the parts that the detail level asks
 * for.
 */
#include "app/helpers/time_format.h"

#include "app/helpers/static_gui.h"
#include "runtime/data/number.h"

#include <cmath>

namespace bg {

Text TimeFormat::formatTime(double time, DetailLevel detailLevel) {
  // Fractions are dropped first: 4000.9 becomes 4000, which gives 1 hour, 6 minutes and 40
  // seconds.
  const double whole = std::floor(time);
  const double hours = std::floor(whole / 3600);
  const double minutes = std::floor((whole - 3600 * hours) / 60);
  const double seconds = whole - 3600 * hours - 60 * minutes;
  if (detailLevel == SECONDS) return numberText(seconds);
  if (detailLevel == MINUTES) return numberText(minutes) + ":" + StaticGUI::zeroNum(seconds);
  return StaticGUI::zeroNum(hours) + ":" + StaticGUI::zeroNum(minutes) + ":" +
         StaticGUI::zeroNum(seconds);
}

}  // namespace bg

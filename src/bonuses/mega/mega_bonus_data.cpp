/*
 * Turns the server's reply into values that are in range: a stage of 7 becomes 5, a delay of 12.2
 * becomes 13 and a negative delay becomes 0.
 */
#include "bonuses/mega/mega_bonus_data.h"

#include "framework/records/from_json.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

double secondsIn(const Value& json) {
  const auto seconds = fromJson<double>(json);
  // The cap keeps the delay within a 32-bit integer; NaN fails the comparison and gives 0.
  return seconds > 0 ? std::min<double>(seconds, INT32_MAX) : 0;
}

}  // namespace

std::optional<MegaBonusData> MegaBonusData::from(const Value& reply) {
  if (reply["stage"].isNull() && reply["delay"].isNull() && reply["cooldown"].isNull()) return {};
  return MegaBonusData{.stage = std::clamp(fromJson<std::int32_t>(reply["stage"]), 0, MEGA_STAGE),
                       .delay = wrapToInt(std::ceil(secondsIn(reply["delay"]))),
                       .cooldown = secondsIn(reply["cooldown"])};
}

}  // namespace bg

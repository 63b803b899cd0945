/*
 * Turns the reply to a spin into a SpinResult, in which missing or null fields keep their
 * defaults.
 */
#include "bonuses/daily/slot_records.h"

#include "framework/records/from_json.h"

#include <algorithm>

namespace bg {

SpinResult SpinResult::create(const Value& reply) {
  SpinResult result;
  const auto read = [&](const char* key, std::int32_t& field) {
    if (!reply[key].isNull()) field = fromJson<std::int32_t>(reply[key]);
  };
  read("prizeId", result.prizeId);
  read("totalFriends", result.totalFriends);
  read("totalBonus", result.totalBonus);
  read("daysInRow", result.daysInRow);
  // The panel ends at day 7, so a streak of 12 becomes 7.
  result.daysInRow = std::clamp(result.daysInRow, 0, LONGEST_STREAK);
  return result;
}

}  // namespace bg

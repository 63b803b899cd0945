#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// The daily bonus as the game server configures it.
struct SlotConfig {
  List<Value> prizes;
  List<std::int32_t> daysInRowBonuses;  ///< the coins of streak days 1 to 7
  std::int32_t bonusPerFriend = 0;
  std::int32_t spinsToBuy = 0;  ///< in one purchase
  double spinsPrice = 0;        ///< in dollars
  Text spins_mobile_store_id;
};
FIELDS(SlotConfig, prizes, daysInRowBonuses, bonusPerFriend, spinsToBuy, spinsPrice,
       spins_mobile_store_id)
JSON_KEYS(SlotConfig, {"bonusPerFriend", "invitedFriendBonus"})

/// What one spin has won.
struct SpinResult {
  static constexpr std::int32_t LONGEST_STREAK = 7;

  std::int32_t prizeId = -1;
  std::int32_t totalFriends = 0;
  std::int32_t totalBonus = -1;  ///< the prize's coins, the streak bonus and the friends bonus
  std::int32_t daysInRow = 0;    ///< 0 to LONGEST_STREAK

  static SpinResult create(const Value& reply);
};

}  // namespace bg

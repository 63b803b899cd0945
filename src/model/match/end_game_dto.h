#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// The game server's result of a match: `fromJson<EndGameDto>(message)`.
struct EndGameDto {
  /// The "msgTypeId" of the web message that carries it.
  static constexpr std::int32_t MESSAGE_TYPE = 11;

  Text matchId;
  std::int32_t winType = 0;  ///< 1 single, 2 gammon, 3 backgammon
  std::int32_t delta = 0;    ///< coins won, or lost when negative, before the tip
  std::int32_t tip = 0;      ///< the dealer's part of a win
  std::int32_t walletBalance = 0;
  std::int32_t deltaXP = 0;
  std::int32_t level = 0;
  std::int32_t xp = 0;
  std::int32_t nextLevelXP = 0;
  bool isDon = false;  ///< double or nothing may be offered
};
FIELDS(EndGameDto, matchId, winType, delta, tip, walletBalance, deltaXP, level, xp, nextLevelXP,
       isDon)
JSON_KEYS(EndGameDto, {"matchId", "match_id"}, {"winType", "win_type"},
          {"walletBalance", "wallet_balance"}, {"deltaXP", "delta_xp"},
          {"nextLevelXP", "next_level_xp"}, {"isDon", "is_don"})

}  // namespace bg

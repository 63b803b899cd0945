#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg::local {

// What an account keeps of its owner's matches.

/// The bot that the player was last given. It stays the opponent through rematches.
struct OfferedBot {
  std::int32_t maxBet = 0;  ///< of its location
  std::int32_t coins = 0;
  std::int32_t level = 1;
};
FIELDS(OfferedBot, maxBet, coins, level)

struct LastMatch {
  Text id;
  std::int32_t drawStake = 0;   ///< for the next double or nothing; 0 when none is allowed
  std::int32_t lostInDraw = 0;  ///< what the offer to recoup would bring back
};
FIELDS(LastMatch, id, drawStake, lostInDraw)

/// A person's dice in one turn.
struct Roll {
  std::int32_t bigger = 0;
  std::int32_t smaller = 0;
  bool entersFromBar = false;
  double date = 0;  ///< milliseconds since 1970
  bool isSettled = false;
};
FIELDS(Roll, bigger, smaller, entersFromBar, date, isSettled)

/// Oldest first. A side bet is reported over another connection than the moves, and so may be some
/// turns late.
struct RecentRolls {
  static constexpr std::size_t KEPT = 8;
  List<Roll> rolls;
};
FIELDS(RecentRolls, rolls)

struct MatchCounts {
  std::int32_t idsIssued = 0;
  std::int32_t lossesInRow = 0;
  std::int32_t rematches = 0;
};
FIELDS(MatchCounts, idsIssued, lossesInRow, rematches)

}  // namespace bg::local

#pragma once

#include "protocol/stake.h"

namespace bg {

/// What a table is for.
struct TableInfo {
  static constexpr const char* RANDOM = "Random";

  Text autoMatch;  ///< "Random" for any opponent, another text for those who know it
  Stake minStakes = Stake::empty();  ///< who has fewer coins cannot sit
  bool isSentInvitation = false;
};
FIELDS(TableInfo, autoMatch, minStakes, isSentInvitation)

/// A player's place at a table.
struct TableUserInfo {
  std::int32_t position = 0;
};
FIELDS(TableUserInfo, position)

}  // namespace bg

#pragma once

#include "protocol/stake.h"

namespace bg {

/// The settings of a table.
struct TableInfo {
  static constexpr const char* RANDOM = "Random";

  Text autoMatch;                    ///< "Random" for any opponent, or a private match string
  Stake minStakes = Stake::empty();  ///< the minimum balance to sit
  bool isSentInvitation = false;
};
FIELDS(TableInfo, autoMatch, minStakes, isSentInvitation)

/// A player's place at a table.
struct TableUserInfo {
  std::int32_t position = 0;
};
FIELDS(TableUserInfo, position)

}  // namespace bg

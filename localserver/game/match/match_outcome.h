#pragma once

#include "protocol/enumerations.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg::local {

/// Stands for the bot wherever a user id is expected.
inline constexpr std::int32_t BOT = -1;
inline constexpr std::int32_t NOBODY = 0;

/// How a match ended: all that is needed to pay for it.
struct MatchOutcome {
  Text matchId;
  List<std::int32_t> players;      ///< the people; only one against the bot
  std::int32_t winnerId = NOBODY;  ///< a player, BOT, or NOBODY when the match was cancelled
  std::int32_t loserId = NOBODY;
  EnumMatchOver reason;
  std::int32_t winLevel = 1;  ///< 1 single, 2 gammon, 3 backgammon
  std::int32_t stake = 0;     ///< coins of each side; reserved unless against the bot

  /// Of a tournament match; null in any other. It is the hub's between people, and the client's
  /// word against the bot.
  Text matchString;

  bool isAgainstBot() const { return players.size() == 1; }
  bool isCancelled() const { return winnerId == NOBODY; }
};

}  // namespace bg::local

#pragma once

#include "localserver/game/bot/position.h"
#include "localserver/game/match_outcome.h"
#include "protocol/game_api.h"

namespace bg::local {

/// Follows the entries of a match that its settlement depends on.
class MatchNotes final {
 public:
  /// An entry that all clients stored alike. Only these decide the win level.
  void noteAgreed(const UserEntry& entry);
  /// An entry that one client stored.
  void noteOwn(const UserEntry& entry);

  /// Adds the win level, the stake of a bot match and the tournament to an outcome.
  void complete(MatchOutcome& outcome) const;

 private:
  std::int32_t levelOfUnfinishedGame(const MatchOutcome& outcome) const;

  std::int32_t winType_ = 1;
  Value boardState_;
  std::int32_t bet_ = 0;
  Text matchString_;
  Value tournamentId_;
};

}  // namespace bg::local

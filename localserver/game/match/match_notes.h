#pragma once

#include "localserver/game/bot/position.h"
#include "localserver/game/match/match_outcome.h"
#include "protocol/game_api.h"

#include <map>

namespace bg::local {

/// Follows the entries of a match that its settlement depends on.
class MatchNotes final {
 public:
  /// An entry that all clients stored alike. Only these decide the win level.
  void noteAgreed(const UserEntry& entry);
  /// An entry that one client stored.
  void noteOwn(std::int32_t userId, const UserEntry& entry);

  /// The stake of a bot match; 0 in a tournament.
  std::int32_t bet() const { return bet_; }
  /// Adds the win level, the stake of a bot match and the tournament to an outcome.
  void complete(MatchOutcome& outcome) const;

 private:
  struct TournamentMatch {
    Text matchString;
    Value tournamentId;
  };

  std::int32_t levelOfUnfinishedGame(const MatchOutcome& outcome) const;

  std::int32_t winType_ = 1;
  Value boardState_;
  std::int32_t bet_ = 0;
  std::map<std::int32_t, TournamentMatch> named_;  ///< what each player first called this match
};

}  // namespace bg::local

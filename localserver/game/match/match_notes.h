#pragma once

#include "localserver/game/bot/position.h"
#include "localserver/game/match/match_outcome.h"
#include "protocol/game_api.h"

namespace bg::local {

/// Follows the entries of a match that its settlement depends on.
class MatchNotes final {
 public:
  /// Takes the match string of people who meet in a tournament; null in any other match.
  explicit MatchNotes(const Text& matchString) : matchString_(matchString) {}

  /// An entry that all clients stored alike. Only these decide the win level.
  void noteAgreed(const UserEntry& entry);
  /// An entry that one client stored.
  void noteOwn(const UserEntry& entry);

  /// The stake of a bot match; 0 in a tournament.
  std::int32_t bet() const { return bet_; }
  /// Adds the win level, the stake of a bot match and the match string to an outcome.
  void complete(MatchOutcome& outcome) const;

 private:
  std::int32_t levelOfUnfinishedGame(const MatchOutcome& outcome) const;

  std::int32_t winType_ = 1;
  Value boardState_;
  std::int32_t bet_ = 0;
  const Text matchString_;
  Text ownMatchString_;  ///< a client's word, which counts against the bot alone
};

}  // namespace bg::local

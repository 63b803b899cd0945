#pragma once

#include "localserver/game/match/match_outcome.h"
#include "localserver/game/match/match_states.h"
#include "room/referee/referee.h"
#include "rules/back_gammon_board.h"
#include "runtime/core/callback.h"

#include <vector>

namespace bg::local {

/// Follows a match on the server's own engine. It admits the entries that the clients admit, and
/// passes the turn as they do. After a move that the rules do not allow, the match has no winner.
class MatchReplay final : public Object {
 public:
  /// Hears a person's dice no later than that person's client can show them.
  using Rolled = Callback<std::int32_t, const Roll&>;

  /// One player plays the bot. Only in a match with a match clock can the bot lose on time.
  MatchReplay(const List<std::int32_t>& players, bool hasMatchClock, const Rolled& rolled);

  /// A random number of the server. Only the first "seed" counts.
  void drew(const ServerEntry& entry);
  /// A client has passed the turn. Only the first call after the seed counts: who begins depends on
  /// the client's earlier matches and settings. Entries that were stored before it are played then.
  void turnNamed(std::int32_t playerId);
  /// The first entry of what a client has stored; the clients read no other.
  void stored(const ServerEntry& entry);

  /// A player, BOT, or NOBODY while the match is undecided.
  std::int32_t winnerId() const { return winnerId_; }
  /// Replaces the level and the stake that the clients gave a match which `winnerId` has won.
  void correct(MatchOutcome& outcome) const;

 private:
  enum class Phase { AwaitsSeed, AwaitsFirstTurn, Playing, Over };

  void play(const Value& move);
  void beginTurn();
  Roll roll() const;
  void end(std::int32_t winnerId, std::int32_t winLevel = 1);

  const bool hasMatchClock_;
  const Rolled rolled_;
  MatchPlayers players_;
  Referee referee_;
  const Ref<BackGammonBoard> board_;
  Phase phase_ = Phase::AwaitsSeed;
  std::vector<ServerEntry> early_;  ///< stored between the seed and the first turn
  bool opensLikeAFirstMatch_ = false;
  std::int32_t winnerId_ = NOBODY;
  std::int32_t winLevel_ = 1;
  bool isWonOnTime_ = false;
};

}  // namespace bg::local

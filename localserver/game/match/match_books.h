#pragma once

#include "localserver/game/match/match_outcome.h"
#include "localserver/game/match/match_states.h"
#include "protocol/records.h"
#include "protocol/session.h"

#include <map>

namespace bg::local {

/// The accounts behind the game server. This base class has none: players hold what they declare,
/// and nothing is paid.
class MatchBooks : public Object {
 public:
  /// Whether a client is the user that it claims to be.
  virtual bool admits(const TopDoConnect&) { return true; }
  /// The name, the picture and the spendable coins of a user, as clients store them; null for a
  /// user without an account.
  virtual List<StringEntry> profileOf(std::int32_t) { return nullptr; }

  /// A unique id for a match of these players.
  virtual Text newMatchId(const List<std::int32_t>&) { return ""; }
  /// Takes a match id, a player, and the whole stake to hold back until the match is settled.
  virtual void reserve(const Text&, std::int32_t, std::int32_t) {}
  /// A player's dice, which decide the side bets.
  virtual void noteRoll(std::int32_t, const Roll&) {}
  /// Releases the stakes and pays. Returns each player's result message.
  virtual std::map<std::int32_t, Text> settle(const MatchOutcome&) { return {}; }
};

}  // namespace bg::local

#pragma once

#include "protocol/records.h"
#include "room/referee/match_players.h"

#include <optional>

namespace bg {

/// Decides which entries of the shared state count. The server passes on whatever a client stores,
/// so every client checks for itself. The verdict depends on the earlier entries alone, never on
/// animations or timing, so both clients of a match reach the same one.
class Referee final {
 public:
  static constexpr std::int32_t MAX_CUBE = 64;

  Referee() = default;
  explicit Referee(const MatchPlayers& players) : players_(players) {}

  /// Whether the entry counts. One that does is recorded.
  bool admit(const ServerEntry& entry);

  /// The turn has passed to that player, to play or to answer an offer.
  void turnPassed(std::int32_t playerId);
  /// The last move has won the match: 1 single, 2 gammon, 3 backgammon.
  void matchWon(std::int32_t level) { winLevel_ = level; }

  /// The player of the last `turnPassed`.
  std::int32_t playerOnTurn() const { return playerOnTurn_; }

 private:
  bool mayOffer(std::int32_t playerId, std::int32_t value) const;
  bool admitSeed(const ServerEntry& entry);
  bool admitRoll(const ServerEntry& entry);
  bool admitOffer(std::int32_t playerId, const Value& value);
  bool admitAcceptance(std::int32_t playerId, const Value& value, std::int32_t factor);
  bool admitEnd(bool isJustified);
  bool isPlaying() const { return hasSeed_ && !isOver_ && winLevel_ == 0; }
  /// Whether the entry comes from the player on turn. Against the bot one client writes for both.
  bool isFromPlayerOnTurn(const ServerEntry& entry) const;

  MatchPlayers players_;
  std::int32_t playerOnTurn_ = 0;
  bool hasSeed_ = false;
  bool hasRolled_ = false;
  bool isOver_ = false;
  std::int32_t winLevel_ = 0;
  std::int32_t cube_ = 1;
  std::optional<std::int32_t> cubeOwner_;
  std::optional<std::int32_t> offer_;  // the value that waits for an answer
};

/// The number in an entry; nothing unless it is a whole one that fits 32 bits.
std::optional<std::int32_t> wholeNumber(const Value& value);

}  // namespace bg

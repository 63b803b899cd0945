#pragma once

#include "runtime/data/value.h"

#include <array>
#include <cstdint>
#include <vector>

namespace bg::local {

/// One knockout tournament: who sits where, and who has won. It knows neither time nor coins.
class Bracket final {
 public:
  struct Entrant {
    std::int64_t id = 0;  ///< an account's; a bot's exceeds 32 bits
    Text name;
    Text avatarUrl;
    bool isBot = false;
    bool hasLeft = false;
  };

  struct Match {
    std::size_t round = 0;  ///< from 0
    std::size_t index = 0;  ///< within the round
    std::array<std::int64_t, 2> players{};
    Text matchString;  ///< null until both seats of a started tournament are taken
    bool isStarted = false;
    std::int64_t winner = 0;

    // The hub's notes while the match is open.
    std::int32_t secondsPlayed = 0;
    std::int32_t idleSeconds = 0;    ///< in which the game server was not playing it
    std::int32_t secondsWaited = 0;  ///< of these, by the first player more than by the second
    std::int32_t botTurns = 0;
    std::array<std::int32_t, 2> piecesOff{};

    bool isOpen() const { return !matchString.isNull() && winner == 0; }
    bool has(std::int64_t id) const { return players[0] == id || players[1] == id; }
    std::int64_t opponentOf(std::int64_t id) const { return players[players[0] == id ? 1 : 0]; }
  };

  /// The number of seats is a power of two; `timer` is each player's seconds for a match.
  Bracket(std::int32_t itsId, std::int32_t seats, std::int32_t timer);

  /// The entrant who takes the last seat starts the tournament. A later one can only be given a
  /// match that neither of its players has won.
  void enter(const Entrant& entrant);
  /// Before the start this frees the seat; after it the entrant is only marked.
  void leave(std::int64_t entrantId);
  /// Moves the winner on to the next round.
  void decide(Match& match, std::int64_t winner);

  bool isStarted() const { return entrants_.size() >= seats_; }
  /// 0 until the final is decided.
  std::int64_t champion() const { return matches_.back().winner; }
  /// Whether the entrant has neither left nor lost, in a tournament that is not over.
  bool isInTheRunning(std::int64_t entrantId) const;

  const std::vector<Entrant>& entrants() const { return entrants_; }
  /// Null when there is none.
  const Entrant* find(std::int64_t entrantId) const;
  /// Round by round.
  std::vector<Match>& matches() { return matches_; }
  /// Null when there is none.
  Match* findMatch(const Text& matchString);

  /// The argument of "tournamentUpdate".
  Dict toJson() const;

  const std::int32_t id;

 private:
  void seatEntrants();
  void openIfFull(Match& match) const;
  Dict toJson(const Match& match) const;

  const std::size_t seats_;
  const std::int32_t timer_;
  std::vector<Entrant> entrants_;
  std::vector<Match> matches_;
};

}  // namespace bg::local

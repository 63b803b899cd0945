#pragma once

#include "runtime/data/value.h"

#include <array>
#include <cstdint>
#include <map>
#include <vector>

namespace bg {

// The bracket as the hub sends it. Each record is read in its constructor, where an Error names the
// first key that is missing. User ids are doubles, since the hub's exceed 32 bits.

namespace TournamentStatusEnum {
inline constexpr const char* WAIT = "wait";
inline constexpr const char* STARTED = "started";
inline constexpr const char* FINISHED = "finished";
}  // namespace TournamentStatusEnum

struct TournamentPlayer {
  explicit TournamentPlayer(const Value& json);

  Text id;
  Text avatarURL;
  Text name;
  bool isBot = false;
};

struct TournamentMatch {
  static constexpr double NOBODY = 0;

  explicit TournamentMatch(const Value& json);

  bool has(double userId) const { return players[0] == userId || players[1] == userId; }
  bool isEmpty() const { return players[0] == NOBODY && players[1] == NOBODY; }
  bool isFull() const { return !has(NOBODY); }
  bool hasWinner() const { return winnerID != NOBODY; }

  std::int32_t id = 0;              ///< counted from 0 within the round
  std::array<double, 2> players{};  ///< the own user comes first; otherwise in the hub's order
  Text status;
  std::int32_t timer = 0;  ///< each player's seconds for the whole match
  Text matchString;
  double winnerID = NOBODY;
};

struct TournamentRound {
  explicit TournamentRound(const Value& json);

  std::int32_t id = 0;                   ///< counted from 1
  std::vector<TournamentMatch> matches;  ///< by id
};

/// One state of a whole tournament. Each update replaces it.
class TournamentData final : public Object {
 public:
  explicit TournamentData(const Value& json);

  // Null when there is none.
  const TournamentRound* getRoundByIndex(std::int32_t index) const;
  const TournamentPlayer* getPlayerByID(double userId) const;
  /// `TournamentMatch::NOBODY` while the match is not decided.
  double winnerOf(const Text& matchString) const;
  /// The player's picture address; empty for an unknown player.
  Text avatarOf(double userId) const;

  std::vector<TournamentRound> rounds;
  std::int32_t tournamentID = 0;
  Text tournamentStatus;

 private:
  std::map<std::string, TournamentPlayer> players_;
};

}  // namespace bg

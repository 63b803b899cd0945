#pragma once

#include "runtime/data/record.h"

namespace bg {

/// Something that happened in one of a tournament's matches.
struct TournamentNotification {
  static constexpr const char* USER_TURN = "UserTurn";

  std::int32_t tournamentID = 0;
  double userID = 0;
  Text matchString;
  Text eventType;
  std::int32_t piecesOff = 0;

  /// How many pieces that player still has on the board.
  std::int32_t parameters() const;
};
FIELDS(TournamentNotification, tournamentID, userID, matchString, eventType, piecesOff)
JSON_KEYS(TournamentNotification, {"tournamentID", "tournament_id"}, {"userID", "user_id"},
          {"matchString", "matchstring"}, {"eventType", "event_type"}, {"piecesOff", "params"})

}  // namespace bg

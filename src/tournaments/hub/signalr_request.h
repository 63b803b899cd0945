#pragma once

#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// One call from the client to the hub. The kinds below only fill it in, so it is passed by value.
struct AbstractSignalrRequest {
  /// The argument travels as JSON text inside the invocation's JSON.
  AbstractSignalrRequest(const Text& itsMethod, const Dict& argument);

  Text serializeToUTF() const;

  std::int32_t counter = 0;  ///< set by the service
  Text hub;
  Text method;
  List<Value> args;
};

struct JoinTournamentRequest : AbstractSignalrRequest {
  explicit JoinTournamentRequest(const Text& locationId)
      : AbstractSignalrRequest("JoinTournament", {{"l", locationId}}) {}
};

struct LeaveTournamentRequest : AbstractSignalrRequest {
  explicit LeaveTournamentRequest(std::int32_t tournamentId)
      : AbstractSignalrRequest("LeaveTournament", {{"t", tournamentId}}) {}
};

struct GetTournamentRequest : AbstractSignalrRequest {
  explicit GetTournamentRequest(std::int32_t tournamentId)
      : AbstractSignalrRequest("GetTournament", {{"t", tournamentId}}) {}
};

struct MatchStartedRequest : AbstractSignalrRequest {
  MatchStartedRequest(std::int32_t tournamentId, const Text& matchString)
      : AbstractSignalrRequest("MatchStarted", {{"t", tournamentId}, {"ms", matchString}}) {}
};

struct TournamentMatchEventRequest : AbstractSignalrRequest {
  TournamentMatchEventRequest(std::int32_t tournamentId, const Text& matchString, double userId,
                              const Text& eventType, const Value& parameters)
      : AbstractSignalrRequest("TournamentMatchEvent", {{"tournament_id", tournamentId},
                                                        {"matchstring", matchString},
                                                        {"user_id", userId},
                                                        {"event_type", eventType},
                                                        {"params", parameters}}) {}
};

}  // namespace bg

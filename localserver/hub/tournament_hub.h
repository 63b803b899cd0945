#pragma once

#include "localserver/game/match/match_outcome.h"
#include "localserver/hub/bracket.h"
#include "localserver/hub/entry_fees.h"
#include "localserver/hub/hub_connections.h"

#include <list>

namespace bg::local {

class RoomServer;

/// The pace of the tournaments, in seconds: `/tournaments?wait=0&botMatch=2`.
struct TournamentPace {
  std::int32_t wait = 6;       ///< for other people, before bots take the seats one by one
  std::int32_t timer = 600;    ///< of each player, for a whole match
  std::int32_t botMatch = 60;  ///< about as long as a match between two bots lasts
  std::int32_t noShow = 45;    ///< after which a match that has not begun is a walkover
};
FIELDS(TournamentPace, wait, timer, botMatch, noShow)

/// What the hub needs to know of a tournament's location.
struct TournamentLocationData {
  std::int32_t level_id = 0;
  std::int32_t min_xp_level = 0;
  std::int32_t users_limit = 0;
  std::int32_t entry_fee = 0;
  std::int32_t prize_amount = 0;
};
FIELDS(TournamentLocationData, level_id, min_xp_level, users_limit, entry_fee, prize_amount)

/// Runs the tournaments: takes the entry fees, fills the brackets with bots, and pays the prizes.
/// It learns results, and who has come to a match, from the game server and never from a client.
/// No tournament survives a restart; whoever was still in the running gets the fee back then.
class TournamentHub final : public Object {
 public:
  TournamentHub(const Ref<Accounts>& accounts, LocalServer& http, const Ref<RoomServer>& rooms);
  ~TournamentHub() override;

  /// The people of the open match with that match string; null when there is none.
  List<std::int32_t> playersOf(const Text& matchString);
  /// A match of the game server that has a match string has ended.
  void matchEnded(const MatchOutcome& outcome);

  /// Changes the values that the order names.
  void orderPace(const Dict& order);
  void orderFault(const HubFault& fault) { connections_->orderFault(fault); }

 private:
  struct Tournament {
    TournamentLocationData location;
    Bracket bracket;
    std::int32_t waitedSeconds = 0;
  };
  using Match = Bracket::Match;

  void invoked(const Account& account, const Text& method, const Value& argument);
  void join(const Account& account, std::int32_t locationId);
  Tournament& waitingAt(const TournamentLocationData& location);
  void leave(Tournament& tournament, const Account& account);
  void matchStarted(Tournament& tournament, const Account& account, const Value& argument);
  void relayEvent(Tournament& tournament, const Account& account, const Value& event);

  void tick();
  Bracket::Entrant newBot(const Tournament& tournament) const;
  void playBots(Tournament& tournament, Match& match);
  void watchPeople(Tournament& tournament, Match& match);
  void decide(Tournament& tournament, Match& match, std::int64_t winner);
  void callOff(Tournament& tournament, Match& match);

  void tellAll(const Tournament& tournament, const Text& method, const Value& argument);
  void publish(const Tournament& tournament);

  const Ref<Accounts> accounts_;
  const Ref<RoomServer> rooms_;
  const Ref<HubConnections> connections_;
  EntryFees fees_;
  const Ref<Timer> timer_;  ///< ticks each second while there are tournaments
  TournamentPace pace_;
  std::list<Tournament> tournaments_;
  std::int32_t lastId_ = 0;
};

}  // namespace bg::local

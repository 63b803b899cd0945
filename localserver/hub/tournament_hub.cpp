#include "localserver/hub/tournament_hub.h"

#include "localserver/game/rooms/room_server.h"
#include "localserver/server_log.h"
#include "localserver/to_json.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr const char* UPDATE = "tournamentUpdate";
constexpr const char* NOTIFICATION = "tournamentNotification";

constexpr std::int64_t FIRST_BOT_ID = 5'000'000'000;
constexpr std::int32_t PIECES = 15;
/// A match between bots: so many turns without bearing off, and about so many in all.
constexpr std::int32_t OPENING_TURNS = 12;
constexpr std::int32_t BOT_MATCH_TURNS = 26;
/// A match lasts for two players' clocks and the moments in which they stand still. The clients
/// name the clocks, and one that names none would keep the next round waiting for good.
constexpr std::int32_t MOST_CLOCKS = 3;

/// The accounts among a match's players.
List<std::int32_t> peopleIn(const Bracket& bracket, const Bracket::Match& match) {
  auto people = List<std::int32_t>::make();
  for (const std::int64_t id : match.players) {
    if (!bracket.find(id)->isBot) people.add(static_cast<std::int32_t>(id));
  }
  return people;
}

Dict turnEvent(const Bracket& bracket, const Bracket::Match& match, const Value& userId,
               const Value& piecesOff) {
  return {{"tournament_id", bracket.id},
          {"matchstring", match.matchString},
          {"user_id", userId},
          {"event_type", "UserTurn"},
          {"params", piecesOff}};
}

}  // namespace

TournamentHub::TournamentHub(const Ref<Accounts>& accounts, LocalServer& http,
                             const Ref<RoomServer>& rooms)
    : accounts_(accounts),
      rooms_(rooms),
      connections_(make<HubConnections>(accounts, http)),
      fees_(accounts),
      timer_(make<Timer>(1000)) {
  connections_->onInvocation = {this, &TournamentHub::invoked};
  timer_->listen(Timer::TICK, {this, &TournamentHub::tick});
  http.addOrder("tournaments", {this, &TournamentHub::orderPace});
}

TournamentHub::~TournamentHub() = default;

void TournamentHub::orderPace(const Dict& order) {
  auto values = toJson(pace_).as<Dict>();
  for (const auto& [name, value] : order) values.set(name, value);
  pace_ = fromJson<TournamentPace>(values);
}

// What the clients ask.

/// An invocation about a tournament that the player is no longer in is late, not wrong. The id 0
/// stands for the one that the player is in.
void TournamentHub::invoked(const Account& account, const Text& method, const Value& argument) {
  if (method == "JoinTournament") return join(account, fromJson<std::int32_t>(argument["l"]));
  const bool isEvent = method == "TournamentMatchEvent";
  demand(isEvent || method == "LeaveTournament" || method == "GetTournament" ||
             method == "MatchStarted",
         "The hub has the method");
  const auto id = fromJson<std::int32_t>(argument[isEvent ? "tournament_id" : "t"]);
  const auto tournament = std::ranges::find_if(tournaments_, [&](const Tournament& each) {
    return id == 0 ? each.bracket.isInTheRunning(account.id()) : each.bracket.id == id;
  });
  if (tournament == tournaments_.end()) return;
  const Bracket::Entrant* entrant = tournament->bracket.find(account.id());
  if (entrant == nullptr || entrant->hasLeft) return;

  if (isEvent) return relayEvent(*tournament, account, argument);
  if (method == "MatchStarted") return matchStarted(*tournament, account, argument);
  if (method == "LeaveTournament") return leave(*tournament, account);
  connections_->call(account.id(), UPDATE, tournament->bracket.toJson());
}

/// A player who is in the running at that location gets that tournament back, without a new fee.
/// Any other is left.
void TournamentHub::join(const Account& account, std::int32_t locationId) {
  const auto locations = fromJson<List<TournamentLocationData>>(accounts_->config()["tournaments"]);
  const auto location = std::ranges::find(locations, locationId, &TournamentLocationData::level_id);
  demand(location != locations.end() && account.experience().level >= location->min_xp_level,
         "A player joins at a location that is open");

  for (Tournament& each : tournaments_) {
    const Bracket::Entrant* entrant = each.bracket.find(account.id());
    if (entrant == nullptr || entrant->hasLeft) continue;
    if (each.location.level_id == locationId && each.bracket.isInTheRunning(account.id())) {
      rooms_->cancelLeftTournamentMatch(account.id());
      return connections_->call(account.id(), UPDATE, each.bracket.toJson());
    }
    leave(each, account);
  }
  if (account.coins().spendable() < location->entry_fee) {
    return logEvent("Player " + std::to_string(account.id()) + " cannot pay an entry fee");
  }
  Tournament& tournament = waitingAt(*location);
  fees_.take(account, tournament.bracket.id, location->entry_fee);
  const Profile profile = account.profile();
  tournament.bracket.enter({account.id(), profile.name, accounts_->config().url(profile.picture)});
  publish(tournament);
}

TournamentHub::Tournament& TournamentHub::waitingAt(const TournamentLocationData& location) {
  for (Tournament& each : tournaments_) {
    if (each.location.level_id == location.level_id && !each.bracket.isStarted()) return each;
  }
  timer_->start();
  tournaments_.push_back({location, Bracket(++lastId_, location.users_limit, pace_.timer)});
  return tournaments_.back();
}

/// Before the start the fee is paid back. After it the player's matches are walkovers.
void TournamentHub::leave(Tournament& tournament, const Account& account) {
  tournament.bracket.leave(account.id());
  if (tournament.bracket.isStarted()) return fees_.keep(account, tournament.bracket.id);
  fees_.payBack(account, tournament.bracket.id);
  publish(tournament);
}

void TournamentHub::matchStarted(Tournament& tournament, const Account& account,
                                 const Value& argument) {
  Match* match = tournament.bracket.findMatch(fromJson<Text>(argument["ms"]));
  demand(match != nullptr && match->has(account.id()), "A player starts an own match");
  if (match->isOpen() && !std::exchange(match->isStarted, true)) publish(tournament);
}

void TournamentHub::relayEvent(Tournament& tournament, const Account& account, const Value& event) {
  const Match* match = tournament.bracket.findMatch(fromJson<Text>(event["matchstring"]));
  demand(match != nullptr && match->has(account.id()), "A player reports an own match");
  const Value& userId = event["user_id"];
  demand(event["event_type"] == Value("UserTurn") && event["params"].isInteger() &&
             (userId == Value(match->players[0]) || userId == Value(match->players[1])),
         "A turn is that of one of the match's players");
  if (!match->isOpen()) return;
  tellAll(tournament, NOTIFICATION, turnEvent(tournament.bracket, *match, userId, event["params"]));
}

// Results.

List<std::int32_t> TournamentHub::playersOf(const Text& matchString) {
  for (Tournament& tournament : tournaments_) {
    const Match* match = tournament.bracket.findMatch(matchString);
    if (match != nullptr && match->isOpen()) return peopleIn(tournament.bracket, *match);
  }
  return nullptr;
}

/// Against the bot the match string is the client's word, so the players must be those of the
/// bracket. Such a match is played anew when it was cancelled, or ends as a walkover.
void TournamentHub::matchEnded(const MatchOutcome& outcome) {
  if (outcome.isCancelled() && outcome.isAgainstBot()) return;
  for (Tournament& tournament : tournaments_) {
    Match* match = tournament.bracket.findMatch(outcome.matchString);
    if (match == nullptr || !match->isOpen()) continue;
    if (!std::ranges::is_permutation(peopleIn(tournament.bracket, *match), outcome.players)) {
      return reportViolation("Match " + outcome.matchId + " is not the tournament match it names");
    }
    if (outcome.isCancelled()) return callOff(tournament, *match);
    const bool hasBotWon = outcome.winnerId == BOT;
    decide(tournament, *match, hasBotWon ? match->opponentOf(outcome.loserId) : outcome.winnerId);
  }
}

void TournamentHub::decide(Tournament& tournament, Match& match, std::int64_t winner) {
  Bracket& bracket = tournament.bracket;
  bracket.decide(match, winner);
  if (bracket.champion() != 0) {
    logEvent("Tournament " + std::to_string(bracket.id) + " won by " + std::to_string(winner));
  }
  accounts_->transaction([&] {
    for (const std::int32_t id : peopleIn(bracket, match)) {
      if (bracket.isInTheRunning(id)) continue;
      const Account player = accounts_->get(id);
      fees_.keep(player, bracket.id);
      if (bracket.champion() == id) {
        player.credit(tournament.location.prize_amount, "tournament prize");
      }
    }
  });
  publish(tournament);
}

/// Nobody can tell which of the two has spoilt their match. Neither goes on, since a cheat would
/// spoil each match that he is losing, and both get their fees back. A bot takes the place.
void TournamentHub::callOff(Tournament& tournament, Match& match) {
  for (const std::int32_t id : peopleIn(tournament.bracket, match)) {
    fees_.payBack(accounts_->get(id), tournament.bracket.id);
  }
  const Bracket::Entrant bot = newBot(tournament);
  tournament.bracket.enter(bot);
  decide(tournament, match, bot.id);
}

// What happens by itself.

void TournamentHub::tick() {
  std::erase_if(tournaments_, [](const Tournament& each) {
    return std::ranges::all_of(each.bracket.entrants(),
                               [](const auto& one) { return one.isBot || one.hasLeft; });
  });
  bool isAnyRunning = false;
  for (Tournament& tournament : tournaments_) {
    Bracket& bracket = tournament.bracket;
    isAnyRunning |= bracket.champion() == 0;
    if (!bracket.isStarted()) {
      if (++tournament.waitedSeconds <= pace_.wait) continue;
      bracket.enter(newBot(tournament));
      publish(tournament);
      continue;
    }
    for (Match& match : bracket.matches()) {
      if (!match.isOpen()) continue;
      peopleIn(bracket, match).empty() ? playBots(tournament, match)
                                       : watchPeople(tournament, match);
    }
  }
  if (!isAnyRunning) timer_->stop();
}

Bracket::Entrant TournamentHub::newBot(const Tournament& tournament) const {
  std::vector<Profile> free = madeUpPlayers();
  std::erase_if(free, [&](const Profile& each) {
    return tournament.bracket.find(FIRST_BOT_ID + each.id) != nullptr;
  });
  const auto choice = World::current().random().below(static_cast<std::int32_t>(free.size()));
  const Profile& bot = free.at(static_cast<std::size_t>(choice));
  return {.id = FIRST_BOT_ID + bot.id,
          .name = bot.name,
          .avatarUrl = accounts_->config().url(bot.picture),
          .isBot = true};
}

/// Only the race is played: after the opening each turn bears off one to three pieces.
void TournamentHub::playBots(Tournament& tournament, Match& match) {
  if (!std::exchange(match.isStarted, true)) publish(tournament);
  const std::int32_t dueTurns = ++match.idleSeconds * BOT_MATCH_TURNS / std::max(pace_.botMatch, 1);
  while (match.botTurns < dueTurns) {
    const auto side = static_cast<std::size_t>(match.botTurns++ % 2);
    const std::int64_t player = match.players[side];
    std::int32_t& off = match.piecesOff[side];
    tellAll(tournament, NOTIFICATION, turnEvent(tournament.bracket, match, player, off));
    if (match.botTurns > OPENING_TURNS) off += 1 + World::current().random().below(3);
    if (off >= PIECES) return decide(tournament, match, player);
  }
}

/// A match that is being played is left to the game server. One that does not begin goes to the
/// player who has not left, or else, in the end, to the bot or to the player who is still heard
/// from. Two who are both there, or both lost their links, get more time; then the one who has
/// waited at the table wins, since the other may have put the game away. If both or neither have,
/// nobody can tell who kept the match from beginning, and it is called off.
void TournamentHub::watchPeople(Tournament& tournament, Match& match) {
  const List<std::int32_t> people = peopleIn(tournament.bracket, match);
  if (std::ranges::all_of(people, [&](std::int32_t id) { return rooms_->isPlaying(id); })) {
    if (++match.secondsPlayed <= MOST_CLOCKS * pace_.timer + pace_.noShow) return;
    if (people.size() == 2) return callOff(tournament, match);
    return decide(tournament, match, match.opponentOf(people[0]));
  }
  for (const std::int32_t id : people) {
    if (tournament.bracket.find(id)->hasLeft)
      return decide(tournament, match, match.opponentOf(id));
  }
  ++match.idleSeconds;
  if (people.size() == 1) {
    if (match.idleSeconds >= pace_.noShow) decide(tournament, match, match.opponentOf(people[0]));
    return;
  }
  match.secondsWaited += rooms_->isSeatedFor(people[0], match.matchString);
  match.secondsWaited -= rooms_->isSeatedFor(people[1], match.matchString);
  const std::int64_t lead = connections_->lastHeard(people[0]) - connections_->lastHeard(people[1]);
  if (std::abs(lead) > HubConnections::LONGEST_PAUSE) {
    if (match.idleSeconds >= pace_.noShow) decide(tournament, match, people[lead > 0 ? 0 : 1]);
    return;
  }
  if (match.idleSeconds < 2 * pace_.noShow) return;
  if (std::abs(match.secondsWaited) < pace_.noShow) return callOff(tournament, match);
  decide(tournament, match, people[match.secondsWaited > 0 ? 0 : 1]);
}

// Telling the clients.

void TournamentHub::tellAll(const Tournament& tournament, const Text& method,
                            const Value& argument) {
  for (const Bracket::Entrant& each : tournament.bracket.entrants()) {
    if (each.isBot || each.hasLeft) continue;
    connections_->call(static_cast<std::int32_t>(each.id), method, argument);
  }
}

void TournamentHub::publish(const Tournament& tournament) {
  tellAll(tournament, UPDATE, tournament.bracket.toJson());
}

}  // namespace bg::local

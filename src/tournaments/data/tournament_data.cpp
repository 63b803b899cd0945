/*
 * Turns the hub's JSON into typed records and answers lookups over them. The constructors nest:
 * the tournament builds its rounds, and each round its matches. An Error at any depth therefore
 * stops the whole tournament from being built. Players are kept by their id as text, while matches
 * hold ids as numbers, so a lookup converts the number first.
 */
#include "tournaments/data/tournament_data.h"

#include "app/edition/globals.h"
#include "framework/records/from_json.h"

#include <cmath>

namespace bg {

namespace {

template <class Field>
Field required(const Value& json, const char* key, const char* whenMissing) {
  // A value that is not a dictionary is reported in the same way as a missing key.
  if (!json.isDict() || !json.as<Dict>().has(key)) throw Error(whenMissing);
  return fromJson<Field>(json[key]);
}

// A missing key, or a value that is not a list, reads as an empty list; the caller decides whether
// that is an error.
List<Value> listAt(const Value& json, const char* key) {
  return json[key].isList() ? json[key].as<List<Value>>() : List<Value>::make();
}

double userIdOf(const Value& json) {
  const auto id = fromJson<double>(json);
  // NaN differs from every number, NOBODY included, so left as it is it would make an empty seat
  // look taken and an open match look decided.
  return std::isnan(id) ? TournamentMatch::NOBODY : id;
}

}  // namespace

TournamentPlayer::TournamentPlayer(const Value& json)
    : id(required<Text>(json, "id", "TournamentPlayer there is no id")),
      avatarURL(required<Text>(json, "avatar_url", "TournamentPlayer there is no avatar url")),
      name(required<Text>(json, "name", "TournamentPlayer there is no name!")),
      isBot(required<bool>(json, "is_bot", "TournamentPlayer there is no is bot!")) {}

TournamentMatch::TournamentMatch(const Value& json)
    : id(required<std::int32_t>(json, "id", "TournamentMatch there is no id!")) {
  const List<Value> seats = listAt(json, "players");
  // This must come before the copy, which would otherwise write past the two places. With fewer
  // seats, the remaining places stay NOBODY.
  if (seats.size() > players.size()) throw Error("TournamentMatch has more than two players");
  std::ranges::transform(seats, players.begin(), userIdOf);
  // Afterwards players[1] is the opponent in a match of the own user, and TournamentGameLink reads
  // it as such.
  if (players[1] == Globals->userId) std::swap(players[0], players[1]);

  status = required<Text>(json, "status", "TournamentMatch there is no field status");
  timer = fromJson<std::int32_t>(json["timer"]);
  // Without a match string the winner is not read either, so the match counts as undecided.
  if (!json.as<Dict>().has("matchString")) return;
  matchString = fromJson<Text>(json["matchString"]);
  winnerID = userIdOf(json["winner"]);
}

TournamentRound::TournamentRound(const Value& json)
    : id(required<std::int32_t>(json, "index", "TournamentRound there is no id!")) {
  for (const Value& entry : listAt(json, "matches")) {
    const TournamentMatch match(entry);
    // A negative id turns into a huge number here and is refused by the next test.
    const auto place = static_cast<std::size_t>(match.id);
    if (place > matches.size()) {
      throw Error("TournamentRound has no place for match " + std::to_string(match.id));
    }
    // Each match stands at the index equal to its id, so ids must arrive without gaps. With two
    // matches held, id 2 is appended, id 1 replaces the earlier entry and id 3 is an Error.
    if (place == matches.size()) {
      matches.push_back(match);
    } else {
      matches[place] = match;
    }
  }
}

TournamentData::TournamentData(const Value& json) {
  for (const Value& round : listAt(json, "rounds")) rounds.emplace_back(round);
  if (rounds.empty()) throw Error("TournamentTreeData there is no rounds!");
  for (const Value& entry : listAt(json, "players")) {
    const TournamentPlayer player(entry);
    // If an id comes twice, the later entry replaces the earlier one.
    players_.insert_or_assign(player.id, player);
  }
  if (players_.empty()) throw Error("TournamentTreeData there is no players!");
  tournamentID = required<std::int32_t>(json, "id", "TournamentTreeData there is no id!");
  tournamentStatus = required<Text>(json, "status", "TournamentTreeData there is no status!");
}

const TournamentRound* TournamentData::getRoundByIndex(std::int32_t index) const {
  // The search runs from the back, so the last of several rounds with the same index is found.
  const auto latest =
      std::ranges::find(rounds.rbegin(), rounds.rend(), index, &TournamentRound::id);
  return latest == rounds.rend() ? nullptr : &*latest;
}

const TournamentPlayer* TournamentData::getPlayerByID(double userId) const {
  const auto found = players_.find(numberText(userId));
  return found == players_.end() ? nullptr : &found->second;
}

double TournamentData::winnerOf(const Text& matchString) const {
  for (const TournamentRound& round : rounds) {
    for (const TournamentMatch& match : round.matches) {
      if (match.matchString == matchString) return match.winnerID;
    }
  }
  // An unknown match string gives the same answer as an undecided match.
  return TournamentMatch::NOBODY;
}

Text TournamentData::avatarOf(double userId) const {
  const TournamentPlayer* player = getPlayerByID(userId);
  return player != nullptr ? player->avatarURL : "";
}

}  // namespace bg

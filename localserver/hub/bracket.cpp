/*
 * Keeps the entrants and matches of a knockout tournament and moves winners through its rounds.
 * Entrants fill the first round in the order of their entry, and the last seat taken opens its
 * matches by giving each a matchString. Deciding a match seats the winner in the next round, which
 * opens that match once both of its seats are taken. The matches are created once and stay in
 * order, round by round, and seating, champion and toJson all rely on that.
 */
#include "localserver/hub/bracket.h"

#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

Bracket::Bracket(std::int32_t itsId, std::int32_t seats, std::int32_t timer)
    : id(itsId), seats_(static_cast<std::size_t>(seats)), timer_(timer) {
  // Eight seats give 4, 2 and 1 matches, so the first round is at the front and the final at the
  // back.
  for (std::size_t round = 0, count = seats_ / 2; count > 0; ++round, count /= 2) {
    for (std::size_t index = 0; index < count; ++index) matches_.push_back({round, index});
  }
}

void Bracket::enter(const Entrant& entrant) {
  entrants_.push_back(entrant);
  seatEntrants();
}

void Bracket::leave(std::int64_t entrantId) {
  const auto entrant = std::ranges::find(entrants_, entrantId, &Entrant::id);
  if (isStarted()) {
    // The entry stays in place, because the list's order and size decide the first-round seats and
    // whether the tournament has started.
    entrant->hasLeft = true;
  } else {
    entrants_.erase(entrant);
    seatEntrants();
  }
}

void Bracket::seatEntrants() {
  for (std::size_t seat = 0; seat < seats_; ++seat) {
    // Seats 4 and 5 belong to match 2. A 0 marks a free seat, which also clears the last one when
    // someone leaves before the start.
    matches_[seat / 2].players[seat % 2] = seat < entrants_.size() ? entrants_[seat].id : 0;
  }
  if (!isStarted()) return;
  for (Match& match : matches_) openIfFull(match);
}

void Bracket::openIfFull(Match& match) const {
  // A match that already has its matchString keeps it, so seating again does not rename it.
  if (match.has(0) || !match.matchString.isNull()) return;
  match.matchString = "tournament-" + std::to_string(id) + "-" + std::to_string(match.round + 1) +
                      "-" + std::to_string(match.index) + "-" +
                      std::to_string(World::current().random().below(INT32_MAX));
}

void Bracket::decide(Match& match, std::int64_t winner) {
  match.winner = winner;
  for (Match& next : matches_) {
    // Match 3 of one round leads to match 1 of the next, seat 3 % 2 = 1. After the final no match
    // fits, and the loop changes nothing.
    if (next.round != match.round + 1 || next.index != match.index / 2) continue;
    next.players[match.index % 2] = winner;
    openIfFull(next);
  }
}

bool Bracket::isInTheRunning(std::int64_t entrantId) const {
  const Entrant* entrant = find(entrantId);
  if (entrant == nullptr || entrant->hasLeft) return false;
  // A winner already sits in the next match, which has no winner yet; the champion has no
  // undecided match left.
  return std::ranges::any_of(
      matches_, [&](const Match& match) { return match.has(entrantId) && match.winner == 0; });
}

const Bracket::Entrant* Bracket::find(std::int64_t entrantId) const {
  const auto found = std::ranges::find(entrants_, entrantId, &Entrant::id);
  // The pointer leads into the vector of entrants, so it must not be kept across enter or leave.
  return found == entrants_.end() ? nullptr : &*found;
}

Bracket::Match* Bracket::findMatch(const Text& matchString) {
  if (matchString.empty()) return nullptr;
  const auto found = std::ranges::find(matches_, matchString, &Match::matchString);
  return found == matches_.end() ? nullptr : &*found;
}

Dict Bracket::toJson() const {
  auto rounds = List<Value>::make();
  for (const Match& match : matches_) {
    // Index 0 begins a new round, to which the matches that follow are added.
    if (match.index == 0) {
      rounds.add(Dict{{"index", match.round + 1}, {"matches", List<Value>::make()}});
    }
    rounds.last()["matches"].as<List<Value>>().add(toJson(match));
  }
  auto players = List<Value>::make();
  for (const Entrant& each : entrants_) {
    players.add(Dict{{"id", std::to_string(each.id)},
                     {"name", each.name},
                     {"avatar_url", each.avatarUrl},
                     {"is_bot", each.isBot}});
  }
  // The champion is asked for first, since a finished tournament still counts as started.
  const char* status = champion() != 0 ? "finished" : isStarted() ? "started" : "wait";
  return {{"id", id}, {"status", status}, {"rounds", rounds}, {"players", players}};
}

Dict Bracket::toJson(const Match& match) const {
  Dict json{{"id", match.index},
            {"players", List<Value>{match.players[0], match.players[1]}},
            {"status", match.winner != 0 ? "finished"
                       : match.isStarted ? "started"
                                         : "wait"},
            {"timer", timer_}};
  if (!match.matchString.isNull()) json.set("matchString", match.matchString);
  if (match.winner != 0) json.set("winner", match.winner);
  return json;
}

}  // namespace bg::local

// Before and after a match: its room, the free match, rematches, and double or nothing.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/game/match/match_states.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

struct FreeMatches {
  List<std::int32_t> usedAt;  ///< location ids
};
FIELDS(FreeMatches, usedAt)

struct OrderedDraw {
  Text result;  ///< of the next double or nothing: "win" or "lose"; empty leaves it to chance
};
FIELDS(OrderedDraw, result)

Value getRoom(const Call& call) {
  const std::int32_t roomId = call.venue("locationId").room_id;
  for (const Value& room : call.config["room_parameters"]["rooms"].as<List<Value>>()) {
    if (room["room_id"] == Value(roomId)) return Dict{{"room", room}};
  }
  throw Declined("The location has no room");
}

/// Once for each location, fills the balance up to its minimum bet.
Value tryGiveFreeMatch(const Call& call) {
  const Location& location = call.location("location");
  auto free = call.account.load<FreeMatches>();
  const std::int32_t missing = location.min_bet - call.account.coins().wallet;
  const bool isGiven = location.free_match && missing > 0 &&
                       call.account.isUnlocked(location.level_id) &&
                       !free.usedAt.contains(location.level_id);
  if (isGiven) {
    call.account.credit(missing, "free match");
    free.usedAt.add(location.level_id);
    call.account.save(free);
  }
  return Dict{{"result", isGiven}};
}

Value rematch(const Call& call) {
  auto counts = call.account.load<MatchCounts>();
  ++counts.rematches;
  call.account.save(counts);
  return nullptr;
}

/// A dollar for each 2,500 coins or part of them, up to 100; the offer is half of that.
Dict recoupPrices(std::int32_t coins) {
  const std::int32_t dollars = std::clamp((coins - 1) / 2500 + 1, 2, 100);
  const auto priceOf = [](std::int32_t whole) { return (100 * whole - 1) / 100.0; };
  return {{"old_price", priceOf(dollars)}, {"new_price", priceOf(dollars / 2)}};
}

bool winsDraw(const Account& account) {
  const Text ordered = account.load<OrderedDraw>().result;
  if (ordered.empty()) return World::current().random().below(2) == 0;
  account.save(OrderedDraw{});
  return ordered == "win";
}

Value doubleOrNothing(const Call& call) {
  auto match = call.account.load<LastMatch>();
  const std::int32_t stake = match.drawStake;
  if (match.id != call.get<Text>("matchId") || stake <= 0) throw Declined("Nothing is at stake");
  if (stake > call.account.coins().spendable()) throw Declined("Not enough coins");

  const bool isWon = winsDraw(call.account);
  call.account.settle(nullptr, isWon ? stake : -stake, "double or nothing");
  match.drawStake = isWon && stake <= INT32_MAX / 2 ? 2 * stake : 0;
  match.lostInDraw = isWon ? 0 : stake;
  call.account.save(match);

  Dict reply{{"result", isWon}, {"bets", stake}, {"coins", call.account.coins()}};
  if (!isWon) reply.set("recoup", recoupPrices(stake));
  return reply;
}

/// The page's purchase after a lost draw; it costs nothing here, and pays once.
Value recoup(const Call& call) {
  auto match = call.account.load<LastMatch>();
  if (match.id != call.get<Text>("matchId") || match.lostInDraw <= 0) {
    throw Declined("Nothing is to be recouped");
  }
  call.account.credit(std::exchange(match.lostInDraw, 0), "recoup");
  call.account.save(match);
  return nullptr;
}

}  // namespace

void addMatches(Api& api) {
  api.add("getRoom", getRoom);
  api.add("tryGiveFreeMatch", tryGiveFreeMatch);
  api.add("rematch", rematch);
  api.add("doubleOrNothing", doubleOrNothing);
  api.add("recoup", recoup);
  api.addOrder("draw",
               [](const Call& call) { call.account.save(OrderedDraw{call.get<Text>("result")}); });
}

}  // namespace bg::local

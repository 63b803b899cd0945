/*
 * Ranks accounts and made-up players together on one board. Each player gets a score for the
 * board's type; winnings come from the ledger for accounts and from a seeded generator for made-up
 * players. The scores are then sorted and numbered. placeOf finds a player on the earnings board,
 * and announceRise compares that place with the best one saved for the day.
 */
#include "localserver/social/rankings.h"

#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bg::local {

namespace {

constexpr double DAY = 24 * 60 * 60 * 1000;
// 1 January 1970 was a Thursday, so the first Monday came four days later. Counting from it makes
// weeks begin on Monday.
constexpr double FIRST_MONDAY = 4 * DAY;

// The position counts only for the day stored beside it, so nothing has to be reset at midnight.
struct BestPlace {
  double day = 0;
  std::int32_t position = 0;
};
FIELDS(BestPlace, day, position)

struct Winnings {
  double coins = 0;
  double matches = 0;
};
FIELDS(Winnings, coins, matches)

/// The same for a player and period at every call, and larger at higher levels.
Winnings madeUpWinnings(const Profile& player, const Period& period) {
  // The cap gives the all-time period, whose end is the largest double, seven days' worth of
  // matches.
  const double days = std::min((period.end - period.begin) / DAY, 7.0);
  // Day 20000 and player 111 give the seed 20000111. The factor 1000 keeps players apart within a
  // day as long as their ids stay below it.
  Random random(static_cast<std::uint64_t>(period.begin / DAY) * 1000 +
                static_cast<std::uint64_t>(player.id));
  // A draw of 0.5 gives 5 matches for a day and 35 for a week. At level 3, a next draw of 4 then
  // makes the day's coins 5 * 50 * 5 = 1250. Swapping the two draws would change all results.
  const double matches = std::ceil(days * (0.5 + 9 * random.next()));
  const double coins = matches * 50 * (1 + random.below(2 * player.level));
  return {*hasExtremePlayers ? 80'000'000 + coins : coins, matches};
}

Winnings winningsOf(Accounts& accounts, const Profile& player, const Period& period) {
  if (player.id < Accounts::FIRST_ID) return madeUpWinnings(player, period);
  // An aggregate query returns one row even when no entry matches, so front() has something to
  // read. TOTAL then yields 0.0, where SUM would yield null.
  return fromJson<Winnings>(
      accounts.database()
          .rows("SELECT TOTAL(amount) AS coins, COUNT(*) AS matches FROM ledger WHERE account = ? "
                "AND reason = 'match' AND amount > 0 AND date >= ? AND date < ?",
                {player.id, period.begin, period.end})
          .front());
}

double scoreOf(Accounts& accounts, const Profile& player, const Text& type, const Period& period) {
  if (type == "earns") return winningsOf(accounts, player, period).coins;
  if (type == "winners") return winningsOf(accounts, player, period).matches;
  return type == "richest" ? player.coins : player.level;
}

}  // namespace

Period Period::of(const Text& name, std::int32_t archive) {
  if (name != "daily" && name != "weekly") return {0, std::numeric_limits<double>::max()};
  const double length = name == "daily" ? DAY : 7 * DAY;
  const double now = World::current().clock().date().milliseconds;
  // Ten days after the first Monday, a weekly period has floor(10 / 7) = 1 and begins on day 7;
  // archive -1 moves it back to day 0.
  const double begin =
      FIRST_MONDAY + (std::floor((now - FIRST_MONDAY) / length) + archive) * length;
  return {begin, begin + length};
}

std::vector<Place> ranking(Accounts& accounts, const Account& viewer, const Text& type,
                           const Period& period) {
  std::vector<Profile> players = madeUpPlayers();
  for (const Dict& row : accounts.database().rows("SELECT id FROM accounts ORDER BY id")) {
    players.push_back(accounts.get(row["id"].as<std::int32_t>()).profile());
  }
  std::vector<Place> places;
  for (const Profile& player : players) {
    const double value = scoreOf(accounts, player, type, period);
    // The viewer stays on the board even with a score of 0; placeOf dereferences its search result
    // and relies on that.
    if (value > 0 || player.id == viewer.id()) places.push_back({player, value});
  }
  // Equal scores keep the order in which players were gathered, made-up ones first and then
  // accounts by id, and still get different positions.
  std::ranges::stable_sort(places, std::greater(), &Place::value);
  std::int32_t position = 0;
  for (Place& place : places) place.position = ++position;
  return places;
}

Place placeOf(Accounts& accounts, const Account& player, const Period& period) {
  const std::vector<Place> places = ranking(accounts, player, "earns", period);
  return *std::ranges::find(places, player.id(),
                            [](const Place& place) { return place.player.id; });
}

void announceRise(Accounts& accounts, const Account& player) {
  const Period today = Period::of("daily");
  const Place place = placeOf(accounts, player, today);
  const auto best = player.load<BestPlace>();
  // With a best place of 5 today, places 5 and 6 stay silent and 4 is announced. On a new day, the
  // first place with earnings is announced whatever it is.
  if (place.value <= 0 || (best.day == today.begin && best.position <= place.position)) return;
  player.save(BestPlace{today.begin, place.position});
  player.push("upd_tournament_moved_up", Dict{{"position", place.position}});
}

}  // namespace bg::local

// The global rankings, and the cups that the day's best earners win.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/social/rankings.h"

#include <algorithm>

namespace bg::local {

namespace {

// Ranks players by what they gained in a period and turns good daily places into cups. A board is
// worked out afresh for each request, while cups are judged at sign-in: judgeDays finds the
// finished days to look at, award stores the item won for a place, and countPrizes later writes
// the number of each item into the player's configuration. These steps share the saved WonPrizes
// record, so whoever changes it has to load it afresh and save it before another step does the
// same.
constexpr std::int32_t LISTED_PLACES = 100;

// Both ends belong to the row: place 10 still wins item 3, and place 11 matches no row.
struct PrizeRow {
  std::int32_t from = 0;
  std::int32_t to = 0;
  std::int32_t item_id = 0;  ///< of the configuration's "ld_prizes"
};
FIELDS(PrizeRow, from, to, item_id)

constexpr PrizeRow PRIZE_ROWS[] = {{1, 1, 1}, {2, 2, 2}, {3, 10, 3}};

// An item won twice stands in the list twice, because countPrizes counts the entries. With
// judgedUntil at 0, the first judging reaches back over the whole ledger.
struct WonPrizes {
  List<std::int32_t> itemIds;
  double judgedUntil = 0;  ///< the end of the last day that was judged
};
FIELDS(WonPrizes, itemIds, judgedUntil)

Value getLeaderboard(const Call& call) {
  const auto type = call.get<Text>("type");
  const auto periodName = call.get<Text>("period");
  const auto archive = call.get<std::int32_t>("archive");
  demand(archive == 0 || archive == -1, "A board is the current or the previous one");
  const Period period = Period::of(periodName, archive);

  auto positions = List<Value>::make();
  double total = 0;
  for (const auto& [player, value, position] : ranking(call.accounts, call.account, type, period)) {
    // The sum is taken before the cut, so "bestValue" also covers players who are not listed. The
    // caller's own row passes the cut at any place, even 250.
    total += value;
    if (position > LISTED_PLACES && player.id != call.account.id()) continue;
    positions.add(Dict{{"position", position},
                       {"userId", player.id},
                       {"name", player.name},
                       {"avatar", call.config.url(player.picture)},
                       {"value", value}});
  }
  Dict board{{"positions", positions}};
  if (period.begin > 0) board.set("expiration", period.end / 1000);
  if (type == "earns") {
    board.set("bestValue", total);
    board.set("prizes", List<PrizeRow>({std::begin(PRIZE_ROWS), std::end(PRIZE_ROWS)}));
  }
  return board;
}

Value getUserInfo(const Call& call) {
  const auto player = call.accounts.findProfile(call.get<std::int32_t>("user_id"));
  demand(player.has_value(), "The user is a player");
  return Dict{{"level", player->level}, {"bankroll", player->coins}};
}

/// Wins a prize, or only a kind word for a place without one.
void award(const Account& account, std::int32_t position) {
  Dict achievement{{"position", position}};
  const auto* prize = std::ranges::find_if(
      PRIZE_ROWS, [&](const PrizeRow& row) { return row.from <= position && position <= row.to; });
  if (prize == std::end(PRIZE_ROWS)) {
    achievement.set("message", "Well played! Reach the top ten to win a cup.");
  } else {
    auto won = account.load<WonPrizes>();
    won.itemIds.add(prize->item_id);
    account.save(won);
    achievement.set("prize_id", prize->item_id);
  }
  account.push("upd_tournament_wins", achievement);
}

/// Judges each day since the last sign-in on which the player won a match. The best place comes
/// last, since the player is told only of the last one.
void judgeDays(Accounts& accounts, const Account& account) {
  auto won = account.load<WonPrizes>();
  const Period today = Period::of("daily");
  const double length = today.end - today.begin;
  std::vector<std::int32_t> positions;
  // Dividing a date by the length of a day and dropping the fraction numbers the days, so day 3
  // runs from 3 to 4 lengths. This needs days that begin at multiples of that length. Today is
  // left out, since its places can still change.
  for (const Dict& row : accounts.database().rows(
           "SELECT DISTINCT CAST(date / ? AS INTEGER) AS day FROM ledger WHERE account = ? AND "
           "reason = 'match' AND amount > 0 AND date >= ? AND date < ?",
           {length, account.id(), won.judgedUntil, today.begin})) {
    const double begin = row["day"].as<double>() * length;
    positions.push_back(placeOf(accounts, account, {begin, begin + length}).position);
  }
  won.judgedUntil = today.begin;
  // This has to come before the awards: award loads and saves the same record, and saving this
  // older copy afterwards could undo the cups just added.
  account.save(won);
  std::ranges::sort(positions, std::greater());
  for (const std::int32_t position : positions) award(account, position);
}

void countPrizes(const Account& account, const Dict& config) {
  const auto won = account.load<WonPrizes>();
  for (Dict prize : config["user_info"]["ld_prizes"].as<List<Dict>>()) {
    // Setting the count on the loop's copy reaches the configuration, since copies of a Dict share
    // their contents. An item never won gets 0.
    prize.set("count", std::ranges::count(won.itemIds, prize["id"].as<std::int32_t>()));
  }
}

/// moved-up?position=3
void moveUpOnOrder(const Call& call) {
  call.account.push("upd_tournament_moved_up",
                    Dict{{"position", call.get<std::int32_t>("position")}});
}

/// achievement?position=2
void awardOnOrder(const Call& call) {
  award(call.account, call.get<std::int32_t>("position"));
}

}  // namespace

void addLeaderboards(Api& api) {
  api.add("getLeaderboard", getLeaderboard);
  api.add("getUserInfo", getUserInfo);
  // The callback keeps a reference to the Api, which therefore has to outlive it.
  api.onSignIn([&api](const Account& account) { judgeDays(api.accounts(), account); });
  api.addToConfig(countPrizes);
  api.addOrder("moved-up", moveUpOnOrder);
  api.addOrder("achievement", awardOnOrder);
}

}  // namespace bg::local

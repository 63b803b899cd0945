// The daily bonus: one free spin for each day of the player's calendar, bought spins, and the
// streak of days in a row.

#include "localserver/api/features/daily_bonus.h"

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/items/inventory.h"
#include "localserver/social/contacts.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t STREAK_BONUSES[] = {100, 200, 300, 400, 500, 700, 1000};
constexpr std::int32_t LONGEST_STREAK = std::size(STREAK_BONUSES);
constexpr std::int32_t BONUS_PER_FRIEND = 20;
constexpr std::int32_t MOST_FRIENDS = 10;
constexpr std::int32_t SPINS_TO_BUY = 5;
constexpr double SPINS_PRICE = 0.99;
constexpr const char* MOBILE_PRODUCT = "extra_spins";

struct Prize {
  std::int32_t id;
  const char* name;
  const char* art;       ///< in art/prizes
  std::int32_t chances;  ///< of 100
  std::int32_t coins = 0;
  std::int32_t itemId = 0;
};
constexpr Prize SPIN_PRIZES[] = {
    {1, "100 coins", "daily_100", 30, 100},    {2, "250 coins", "daily_250", 26, 250},
    {3, "500 coins", "daily_500", 18, 500},    {4, "1,000 coins", "daily_1000", 9, 1000},
    {5, "5,000 coins", "daily_5000", 2, 5000}, {6, "Lucky Dice", "daily_lucky_dice", 7, 0, 1},
    {7, "Clover", "daily_clover", 8, 0, 11},
};

struct DailyBonus {
  double lastFreeSpin = 0;  ///< its date, in milliseconds since 1970
  std::int32_t streak = 0;  ///< up to that day
  std::int32_t boughtSpins = 0;
  std::int32_t orderedPrize = 0;
};
FIELDS(DailyBonus, lastFreeSpin, streak, boughtSpins, orderedPrize)

/// Older versions kept only the day of the last free spin, counted by UTC. It was the first spin of
/// that day, so the ledger has its date.
constexpr const char* DAILY_BONUS_UPGRADE = R"(
  UPDATE states SET json = json_set(json, '$.lastFreeSpin', ifnull(
    (SELECT min(date) FROM ledger WHERE account = states.account AND reason = 'daily bonus'
      AND date >= json_extract(json, '$.lastDay') * 86400000), 0))
  WHERE name = 'DailyBonus' AND json_extract(json, '$.lastFreeSpin') IS NULL;
)";

/// A date in the future comes from a clock that was wrong then, and must not block today's spin.
bool hasFreeSpin(const DailyBonus& state) {
  return localDay(state.lastFreeSpin) != localDay();
}

Value getSlotConfig(const Call& call) {
  auto prizes = List<Value>::make();
  for (const Prize& prize : SPIN_PRIZES) {
    prizes.add(
        Dict{{"id", prize.id},
             {"name", prize.name},
             {"amount", prize.coins},
             {"type", prize.itemId != 0 ? "item" : "coins"},
             {"image", call.config.url("/client/prizes/" + Text(prize.art) + ".png?width=200")}});
  }
  const List<Value> streak(std::vector<Value>(STREAK_BONUSES, STREAK_BONUSES + LONGEST_STREAK));
  return Dict{{"prizes", prizes},
              {"daysInRowBonuses", streak},
              {"invitedFriendBonus", BONUS_PER_FRIEND},
              {"spinsToBuy", SPINS_TO_BUY},
              {"spinsPrice", SPINS_PRICE},
              {"spins_mobile_store_id", MOBILE_PRODUCT}};
}

Value getSpins(const Call& call) {
  return spinsLeft(call.account);
}

const Prize& drawPrize(std::int32_t orderedId) {
  const auto ordered = std::ranges::find(SPIN_PRIZES, orderedId, &Prize::id);
  if (ordered != std::end(SPIN_PRIZES)) return *ordered;
  std::int32_t lot = World::current().random().below(100);
  for (const Prize& prize : SPIN_PRIZES) {
    lot -= prize.chances;
    if (lot < 0) return prize;
  }
  return SPIN_PRIZES[0];
}

/// The contacts who have the game stand for the invited friends.
std::int32_t countedFriends(const Call& call) {
  if (!hasJoinedContacts(call.account)) return 0;
  const auto count =
      std::ranges::count_if(contactsOf(call.accounts, call.account), &Contact::hasGame);
  return std::min(static_cast<std::int32_t>(count), MOST_FRIENDS);
}

/// The free spin goes first, and moves the streak on.
Value spinWheels(const Call& call) {
  auto state = call.account.load<DailyBonus>();
  if (hasFreeSpin(state)) {
    const bool goesOn = localDay(state.lastFreeSpin) >= localDay() - 1;
    state.streak = goesOn ? std::min(state.streak + 1, LONGEST_STREAK) : 1;
    state.lastFreeSpin = dateNow();
  } else if (state.boughtSpins > 0) {
    --state.boughtSpins;
  } else {
    return Dict{{"success", false}, {"reason", "UserHasNoSpins"}};
  }
  const Prize& prize = drawPrize(std::exchange(state.orderedPrize, 0));
  call.account.save(state);

  const std::int32_t friends = countedFriends(call);
  const std::int32_t total =
      prize.coins + STREAK_BONUSES[state.streak - 1] + friends * BONUS_PER_FRIEND;
  call.account.credit(total, "daily bonus");
  if (prize.itemId != 0) Inventory(call.account).give(*findItem(prize.itemId));
  return Dict{{"prizeId", prize.id},
              {"totalFriends", friends},
              {"totalBonus", total},
              {"daysInRow", state.streak}};
}

void grantSpins(const Account& buyer) {
  auto state = buyer.load<DailyBonus>();
  state.boughtSpins += SPINS_TO_BUY;
  buyer.save(state);
}

/// daily?spins=3&streak=6&prize=4
void setDailyBonus(const Call& call) {
  auto state = call.account.load<DailyBonus>();
  state.boughtSpins = std::max(call.get("spins", state.boughtSpins), 0);
  state.orderedPrize = call.get("prize", state.orderedPrize);
  if (call.has("streak")) {
    state.streak = std::clamp(call.get<std::int32_t>("streak"), 0, LONGEST_STREAK);
    state.lastFreeSpin = dateNow() - 24 * 60 * 60 * 1000;
  }
  call.account.save(state);
}

}  // namespace

std::int32_t spinsLeft(const Account& account) {
  const auto state = account.load<DailyBonus>();
  return state.boughtSpins + (hasFreeSpin(state) ? 1 : 0);
}

void addDailyBonus(Api& api) {
  api.accounts().database().define(DAILY_BONUS_UPGRADE);
  api.add("getSlotConfig", getSlotConfig);
  api.add("getSpins", getSpins, REPLY_NOT_READ);  // a bare number cannot carry updates
  api.add("spin", spinWheels);
  for (const char* product : {MOBILE_PRODUCT, "Spins"}) {
    api.products().add(product, {.price = SPINS_PRICE, .grant = grantSpins});
  }
  api.addOrder("daily", setDailyBonus);
}

}  // namespace bg::local

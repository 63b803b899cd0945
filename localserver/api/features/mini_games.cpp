// High-or-low, slots, and the orders of all mini-games. Blackjack has its own file.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/house/high_or_low.h"
#include "localserver/house/house.h"
#include "localserver/house/slot_machine.h"

#include <sstream>

namespace bg::local {

namespace {

using HighOrLowRules::Side;

// Plays two betting games on the server, a guess at the sum of two dice and a slot machine. For
// each game one call describes the bets and prizes to the panel, and another takes the stake,
// draws, and pays out. A play uses up a free play if the account has one and is paid from the
// coins otherwise. The saved FreePlays record carries free plays from one call to the next, and
// the rig order can set both it and the coming draws.
constexpr const char* HIGH_OR_LOW = "high or low";
constexpr const char* SLOTS = "slots";
constexpr std::int32_t HIGH_OR_LOW_MIN_BET = 50;

Value highOrLowConfig(const Call& call) {
  auto prizes = List<Value>::make();
  // The percentages come from the same function that playHighOrLow pays by, so the table shown and
  // the prize paid can't drift apart.
  for (std::int32_t sum = HighOrLowRules::MIN_SUM; sum <= HighOrLowRules::MAX_SUM; ++sum) {
    prizes.add(Dict{{"Dices", sum},
                    {"Lower", HighOrLowRules::prizePercent(sum, Side::Lower)},
                    {"Higher", HighOrLowRules::prizePercent(sum, Side::Higher)}});
  }
  return Dict{{"minBetPerc", 1},     {"maxBetPerc", 20},
              {"defaultBetPerc", 2}, {"minBetAbs", HIGH_OR_LOW_MIN_BET},
              {"stepPerc", 100},     {"show", true},
              {"popup", 7},          {"publishWinInRow", 5},
              {"winPrizes", prizes}, {"spins", call.account.load<FreePlays>().highOrLow}};
}

Value playHighOrLow(const Call& call) {
  const auto sum = call.get<std::int32_t>("dices");
  const Side side = call.get<bool>("lower") ? Side::Lower : Side::Higher;
  demand(sum >= HighOrLowRules::MIN_SUM && sum <= HighOrLowRules::MAX_SUM, "A sum is 3 to 11");

  auto free = call.account.load<FreePlays>();
  const bool isFree = free.highOrLow > 0;
  // A free play ignores the bet in the request and counts as a bet of 50 with a stake of 0. The
  // bet sets the prize, the stake is what the player has put in.
  const std::int32_t bet = isFree ? HIGH_OR_LOW_MIN_BET : call.get<std::int32_t>("bet");
  const std::int32_t stake = isFree ? 0 : bet;
  demand(bet >= HIGH_OR_LOW_MIN_BET, "A bet is at least the minimum");
  // The play is paid for before the dice are drawn, so a debit that fails by throwing leaves no
  // result behind.
  if (isFree) {
    --free.highOrLow;
    call.account.save(free);
  } else {
    call.account.debit(stake, HIGH_OR_LOW);
  }

  // Braces evaluate their items from left to right, so the first draw is the first die.
  const List<std::int32_t> dice{drawFor(call.account, 1, 6), drawFor(call.account, 1, 6)};
  const auto reply = [&](const char* result, std::int32_t amount) {
    return Dict{{"result", result}, {"currentBet", amount}, {"dices", dice}};
  };
  const std::int32_t rolled = dice[0] + dice[1];
  // A tie gives the stake back, which is nothing after a free play. It has to be handled before
  // the comparison below, which knows just lower and not lower.
  if (rolled == sum) {
    payOut(call.account, stake, HIGH_OR_LOW);
    return reply("Tie", 0);
  }
  // With a sum of 7 and a bet on lower, a roll of 4 makes both sides true and wins, while a 9
  // makes them differ and loses.
  if ((rolled < sum) != (side == Side::Lower)) return reply("Lose", stake);
  // The prize is computed in floating point, like the amount that the panel has promised.
  const auto prize =
      static_cast<std::int64_t>(HighOrLowRules::prizePercent(sum, side) / 100.0 * bet);
  // The stake goes back together with the prize, but the reply names the gain alone. At 50
  // percent, a paid bet of 200 passes 300 to payOut and reports 100 if all of it is paid; a free
  // play passes 25.
  return reply("Win", payOut(call.account, stake + prize, HIGH_OR_LOW) - stake);
}

Value slotsConfig(const Call& call) {
  auto symbols = List<Value>::make();
  for (const auto& [id, weight, x2, x3] : SlotMachine::SYMBOLS) {
    const std::int32_t type = id == SlotMachine::WILD ? 1 : id == SlotMachine::SCATTER ? 2 : 0;
    symbols.add(Dict{{"id", id}, {"type", type}, {"x2", x2}, {"x3", x3}});
  }
  const auto free = call.account.load<FreePlays>();
  return Dict{{"minBetPerc", 1},
              {"maxBetPerc", 20},
              {"defaultBetPerc", 2},
              {"stepPerc", 1},
              {"minBetAbs", 5},
              {"lines", free.slots > 0 ? free.slotsLines : SlotMachine::LINE_COUNT},
              {"popup", 13},
              {"publishWinInRow", 8},
              {"slots", symbols},
              {"freeSpins", free.slots},
              {"scatters", SlotMachine::FREE_SPINS},
              {"autoSpins", 10}};
}

Value spinSlots(const Call& call) {
  auto lines = call.get<std::int32_t>("lines");
  auto bet = call.get<std::int32_t>("bet");
  demand(lines >= 0 && lines <= SlotMachine::LINE_COUNT && bet >= 0, "Up to 9 lines have a bet");

  auto free = call.account.load<FreePlays>();
  if (free.slots > 0) {
    --free.slots;
    bet = free.slotsBet;
    // A free spin is played at the stored bet, whatever the request says. With 5 stored lines, a
    // request for 9 plays 5 and one for 0 plays 1.
    lines = std::clamp(lines, 1, free.slotsLines);
  } else {
    // The product needs 64 bits: 9 lines at 300,000,000 make 2,700,000,000, more than an int32_t
    // holds. The cast below follows the check against the spendable coins.
    const std::int64_t stake = std::int64_t{lines} * bet;
    if (stake == 0 || stake > call.account.coins().spendable()) {
      return Dict{{"error", "Not enough coins"}};
    }
    call.account.debit(static_cast<std::int32_t>(stake), SLOTS);
    // Free spins won by this spin, or by those that follow from it, are played at this bet and
    // these lines.
    free.slotsBet = bet;
    free.slotsLines = lines;
  }

  SlotMachine::Matrix matrix = SlotMachine::draw(World::current().random());
  auto cells = List<std::int32_t>::make();
  for (std::int32_t& cell : matrix) {
    // The cell is a reference, so a rigged symbol also changes the matrix that the wins are worked
    // out from, and the panel sees the same symbols.
    cell = riggedOr(call.account, cell, 1, SlotMachine::SCATTER);
    cells.add(cell);
  }
  auto wins = List<Value>::make();
  std::int64_t won = 0;
  for (const SlotMachine::LineWin& win : SlotMachine::winsOf(matrix, lines)) {
    wins.add(Dict{{"index", win.line}, {"type", win.length - 1}, {"id", win.symbol}});
    won += std::int64_t{win.pay} * bet;
  }
  const std::int32_t spinsWon = SlotMachine::winsFreeSpins(matrix) ? SlotMachine::FREE_SPINS : 0;
  // New free spins are added to those left after this one was taken off. The save below stores
  // both changes, and the stored bet of a paid spin too.
  free.slots += spinsWon;
  call.account.save(free);
  // "scatters" tells the panel that the winning lines, not the announcement of the free spins, lead
  // on to the next spin.
  return Dict{{"matrix", cells},         {"lines", wins},
              {"scattersWin", spinsWon}, {"scatters", won > 0 ? spinsWon : 0},
              {"freeSpins", free.slots}, {"winSum", payOut(call.account, won, SLOTS)}};
}

/// minigames?free=2 sets the free plays of all games, as of the next session.
/// minigames?draws=6,6 lays the next dice (1 to 6), cards (0 to 51) or symbols (1 to 8) down.
void rig(const Call& call) {
  if (call.has("free")) {
    const auto count = call.get<std::int32_t>("free");
    call.account.save(FreePlays{count, count, count});
  }
  // The list is replaced even when the order has no "draws", so minigames?free=2 also clears draws
  // laid down earlier.
  RiggedDraws draws{List<std::int32_t>::make()};
  std::istringstream numbers(std::string(call.get<Text>("draws", "")));
  // After each number one character is skipped, so "6,6" gives two sixes. Reading stops at the
  // first thing that is no number: "6,x,3" gives a single 6.
  for (std::int32_t number = 0; numbers >> number; numbers.ignore()) draws.next.add(number);
  call.account.save(draws);
}

}  // namespace

void addMiniGames(Api& api) {
  api.add("HoLGetConfig", highOrLowConfig);
  api.add("HoLPlay", playHighOrLow);
  api.add("slotsgc", slotsConfig);
  api.add("slotspl", spinSlots);
  api.addOrder("minigames", rig);
}

}  // namespace bg::local

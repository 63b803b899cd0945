// The blackjack mini-game. Stakes are taken as they are placed; a hand that the player walks away
// from stands when the next one starts.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/house/blackjack_round.h"
#include "localserver/house/house.h"

namespace bg::local {

namespace {

constexpr const char* REASON = "blackjack";
constexpr std::int32_t MAX_BET = 500'000'000;  // its double, and the win of that, fit in a wallet
constexpr std::int32_t MIN_FREE_BET = 10;
// The bets, in percent of the balance. The default is a share of the way from the least to the
// most.
constexpr double MIN_BET_PERCENT = 1;
constexpr double MAX_BET_PERCENT = 26;
constexpr double DEFAULT_BET_PERCENT = 4;

struct BlackjackTable {
  std::int32_t id = 0;
  std::int32_t freeStake = 0;  ///< the part of the right hand's bet that the house has placed
  BlackjackRound round;
};
FIELDS(BlackjackTable, id, freeStake, round)

BlackjackRound::Shoe shoeOf(const Call& call) {
  return [&call] { return drawFor(call.account, 0, 51); };
}

List<Value> cardsJson(const BlackjackHand& hand) {
  static constexpr const char* RANKS[] = {"Ace",   "Two",  "Three", "Four", "Five",  "Six", "Seven",
                                          "Eight", "Nine", "Ten",   "Jack", "Queen", "King"};
  auto cards = List<Value>::make();
  for (const std::int32_t card : hand.cards) {
    cards.add(Dict{{"rank", RANKS[card % 13]}, {"suit", card / 13 + 1}});
  }
  return cards;
}

Dict handJson(const BlackjackRound& round, const BlackjackHand& hand) {
  static constexpr const char* RESULTS[] = {"None", "Win", "Tie", "Lose", "Blackjack"};
  return {{"cards", cardsJson(hand)},
          {"result", RESULTS[static_cast<int>(round.resultOf(hand))]},
          {"bet", hand.bet},
          {"points", hand.points()},
          {"lower_points", round.isOpen && hand.isSoft() ? hand.points() - 10 : 0}};
}

/// The dealer's second card stays on the server while the round is open.
Dict stateJson(const BlackjackTable& table) {
  const BlackjackRound& round = table.round;
  BlackjackHand dealer;
  for (const std::int32_t card : round.dealer.cards) {
    dealer.cards.add(card);
    if (round.isOpen) break;
  }
  return {{"id", std::to_string(table.id)},
          {"is_ended", !round.isOpen},
          {"dealer", Dict{{"cards", cardsJson(dealer)}, {"points", dealer.points()}}},
          {"player", Dict{{"can_split", round.canSplit()},
                          {"splitted", round.isSplit()},
                          {"active_hand", round.isLeftActive ? "left" : "right"},
                          {"right_hand", handJson(round, round.right)},
                          {"left_hand", handJson(round, round.left)}}}};
}

/// Saves the table after a move, and pays if the move has ended the round.
Value conclude(const Call& call, const BlackjackTable& table) {
  const BlackjackRound& round = table.round;
  const std::int64_t right =
      std::max<std::int64_t>(round.returnOf(round.right) - table.freeStake, 0);
  payOut(call.account, right + round.returnOf(round.left), REASON);
  call.account.save(table);
  return stateJson(table);
}

Value config(const Call& call) {
  return Dict{{"minBet", MIN_BET_PERCENT},
              {"maxBet", MAX_BET_PERCENT},
              {"defaultBet", DEFAULT_BET_PERCENT},
              {"step", 3.85},  // of the maximum: about 1 % of the balance
              {"popup", 11},
              {"show", true},
              {"publishWinInRow", 4},
              {"spins", call.account.load<FreePlays>().blackjack}};
}

/// The panel's default bet, by the panel's own arithmetic.
std::int32_t freeBet(const Account& account) {
  constexpr double MIN = MIN_BET_PERCENT / 100;
  constexpr double SHARE = (MAX_BET_PERCENT / 100 - MIN) * DEFAULT_BET_PERCENT / 100 + MIN;
  return std::max(static_cast<std::int32_t>(account.coins().spendable() * SHARE), MIN_FREE_BET);
}

Value start(const Call& call) {
  auto free = call.account.load<FreePlays>();
  const bool isFree = free.blackjack > 0;
  const std::int32_t bet = isFree ? freeBet(call.account) : call.get<std::int32_t>("bet");
  if (bet <= 0 || bet > MAX_BET) throw Declined("The bet is outside the table's limits");
  if (isFree) {
    --free.blackjack;
    call.account.save(free);
  } else {
    call.account.debit(bet, REASON);
  }
  // The bet has been checked before this: declining it here would undo the loss of an abandoned
  // hand.
  auto table = call.account.load<BlackjackTable>();
  while (table.round.isOpen) {
    table.round.stand(shoeOf(call));
    conclude(call, table);
  }
  return conclude(call, {table.id + 1, isFree ? bet : 0, BlackjackRound::deal(bet, shoeOf(call))});
}

using Move = void (BlackjackRound::*)(const BlackjackRound::Shoe&);
using Permission = bool (BlackjackRound::*)() const;

/// A move with a permission takes a second stake. Refusals are no violations: a client whose reply
/// was lost asks with an old picture of the hand.
Api::Operation operationOf(Move move, Permission permission = nullptr) {
  return [=](const Call& call) {
    auto table = call.account.load<BlackjackTable>();
    if (!table.round.isOpen || call.get<Text>("match_id") != std::to_string(table.id)) {
      throw Declined("This hand is over");
    }
    if (permission) {
      if (!(table.round.*permission)()) throw Declined("The hand does not allow this move");
      call.account.debit(table.round.right.bet, REASON);
    }
    (table.round.*move)(shoeOf(call));
    return conclude(call, table);
  };
}

}  // namespace

void addBlackjack(Api& api) {
  api.add("bjgc", config);
  api.add("BJStart", start);
  api.add("BJHit", operationOf(&BlackjackRound::hit));
  api.add("BJStand", operationOf(&BlackjackRound::stand));
  api.add("BJDouble", operationOf(&BlackjackRound::doubleDown, &BlackjackRound::canDouble));
  api.add("BJSplit", operationOf(&BlackjackRound::split, &BlackjackRound::canSplit));
}

}  // namespace bg::local

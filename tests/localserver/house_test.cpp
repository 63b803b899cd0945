/*
 * Measures what the house games pay back and checks how the server runs them. The PayBack tests
 * call the rules directly, by counting all dice rolls or by playing many rounds from a fixed seed,
 * and hand the returned share of the stake to expectFair(). The House tests go through server
 * calls instead: rig() sets the wallet, the free plays and the coming draws, so that exact coin
 * counts can be expected.
 */
#include "localserver/house/blackjack_round.h"
#include "localserver/house/high_or_low.h"
#include "localserver/house/slot_machine.h"
#include "tests/localserver/backend_test.h"
#include "tests/support/long_runs.h"

#include <iostream>

namespace bg::local {
namespace {

// Takes the share of the stake that comes back, so 0.95 means 95 %. A game must return at least 90
// % and yet less than it takes.
void expectFair(const std::string& game, double payBack) {
  std::cout << game << " pays back " << 100 * payBack << " %\n";
  EXPECT_GE(payBack, 0.9) << game;
  EXPECT_LT(payBack, 1) << game;
}

TEST(PayBack, OfEachGuessInHighOrLow) {
  using namespace HighOrLowRules;
  for (std::int32_t sum = MIN_SUM; sum <= MAX_SUM; ++sum) {
    double returned = 0;
    for (std::int32_t pair = 0; pair < 36; ++pair) {
      // Runs through both dice: pair 0 gives 2, pair 8 gives 1 + 2 + 2 = 5 and pair 35 gives 12.
      const std::int32_t rolled = pair / 6 + pair % 6 + 2;
      // A tie returns the stake. For a sum of 7, 6 rolls tie and 15 are lower, so the prize must
      // be at least 76 % and below 100 % to pass.
      returned += rolled == sum ? 1 : rolled < sum ? 1 + prizePercent(sum, Side::Lower) / 100.0 : 0;
    }
    expectFair("Lower than " + std::to_string(sum), returned / 36);
    // Turning both dice over maps a total t to 14 - t, so Higher than 9 wins as often as Lower
    // than 5, and the count above covers both sides.
    EXPECT_EQ(prizePercent(14 - sum, Side::Higher), prizePercent(sum, Side::Lower));
  }
}

TEST(PayBack, OfSlots) {
  Random random(1);
  const int paidSpins = runSize(30'000, 2'000'000);
  double won = 0;
  for (int spins = paidSpins; spins > 0; --spins) {
    const SlotMachine::Matrix matrix = SlotMachine::draw(random);
    for (const auto& win : SlotMachine::winsOf(matrix, 9)) won += win.pay;
    // Free spins lengthen the loop but not paidSpins: their wins count while their stake does not.
    // They can win further free spins.
    if (SlotMachine::winsFreeSpins(matrix)) spins += SlotMachine::FREE_SPINS;
  }
  expectFair("Slots", won / 9 / paidSpins);
}

/// A short form of the basic strategy.
void playSensibly(BlackjackRound& round, const BlackjackRound::Shoe& shoe) {
  // Cards 0 to 12 become ranks 1 to 13, so an ace is 1 and does not count as weak.
  const std::int32_t dealerRank = round.dealer.cards[0] % 13 + 1;
  const bool isDealerWeak = dealerRank >= 2 && dealerRank <= 6;
  while (round.isOpen) {
    const BlackjackHand& hand = round.active();
    const std::int32_t points = hand.points();
    // In a pair, soft means two aces and 16 points mean two eights.
    if (round.canSplit() && (hand.isSoft() || points == 16)) {
      round.split(shoe);
    } else if (round.canDouble() && (points == 11 || (points == 10 && isDealerWeak))) {
      round.doubleDown(shoe);
    } else if (points < (hand.isSoft() ? 18 : isDealerWeak ? 12 : 17)) {
      // A hard 13 stands against a dealer's 5 but draws against a 9.
      round.hit(shoe);
    } else {
      round.stand(shoe);
    }
  }
}

TEST(PayBack, OfBlackjack) {
  Random random(1);
  const BlackjackRound::Shoe shoe = [&] { return random.below(52); };
  double staked = 0;
  std::int64_t returned = 0;
  for (int rounds = runSize(50'000, 1'000'000); rounds > 0; --rounds) {
    BlackjackRound round = BlackjackRound::deal(10, shoe);
    playSensibly(round, shoe);
    // Read after the play, because doubling and splitting change what is staked.
    staked += round.right.bet + round.left.bet;
    returned += round.returnOf(round.right) + round.returnOf(round.left);
  }
  expectFair("Blackjack", static_cast<double>(returned) / staked);
}

class House : public BackendTest {
 protected:
  void rig(std::int32_t coins, std::int32_t freePlays, const Text& draws) {
    server->api->order("account", {{"user", ann.account.id()}, {"coins", coins}});
    server->api->order("minigames",
                       {{"user", ann.account.id()}, {"free", freePlays}, {"draws", draws}});
  }
  std::int32_t coins() const { return ann.account.coins().wallet; }

  const Player ann = signIn("ann");
};

TEST_F(House, FixesTheBetOfFreePlaysAndThenRefusesAnEmptyWallet) {
  // The bet of 9000 must not decide the prize of a free play. Cards 0 and 12 are an ace and a
  // king, so the blackjack hand is won without another move.
  const struct {
    const char* method;
    Dict fields;
    const char* draws;
    std::int32_t won;
  } cases[] = {{"HoLPlay", {{"bet", 9000}, {"dices", 7}, {"lower", true}}, "1,2", 46},
               {"BJStart", {{"bet", 9000}}, "0,4,12,4", 15},
               {"slotspl", {{"bet", 9000}, {"lines", 1}}, "1,7,1,2,3,4,5,6,2", 80}};
  for (const auto& [method, fields, draws, won] : cases) {
    rig(0, 1, draws);
    call(ann, method, fields);
    EXPECT_EQ(coins(), won) << method;
    // The free play is used up, and the few coins won cannot pay for 9000.
    const Value refusal = call(ann, method, fields);
    EXPECT_TRUE(refusal["status"] == Value("error") || !refusal["error"].isNull()) << method;
    EXPECT_EQ(coins(), won) << method;
  }
}

TEST_F(House, HidesTheDealersCardRefusesWrongMovesAndSettlesAnAbandonedHand) {
  rig(150, 0, "9,9,8,6,1,1,2,2");  // 19 against 17, then a hand that stays open
  const Value first = call(ann, "BJStart", {{"bet", 100}});
  EXPECT_THAT(first["dealer"], IsJson(R"({"cards": [{"rank": "Ten", "suit": 1}], "points": 10})"));
  for (const char* move : {"BJSplit", "BJDouble"}) {
    EXPECT_EQ(call(ann, move, {{"match_id", first["id"]}})["status"], "error") << move;
  }
  EXPECT_EQ(coins(), 50);
  call(ann, "BJStart", {{"bet", 10}});
  // The new start first settles the open hand: 50 + 200 for the win - 10 for the new bet = 240.
  EXPECT_EQ(coins(), 240);
  EXPECT_EQ(call(ann, "BJHit", {{"match_id", first["id"]}})["status"], "error");
}

TEST_F(House, AnAbandonedHandCannotBeDrawnAgainUntilItWins) {
  rig(100, 0, "9,9,8,5");  // 19 against 16
  call(ann, "BJStart", {{"bet", 100}});
  // Only a win would pay for this bet, and a refusal undoes a loss.
  for (int attempt = 0; attempt < 20; ++attempt) {
    // The dealer's 16 needs a card beyond the four rigged ones. If each attempt drew it anew, a
    // win would sooner or later bring the 200 coins and let the bet through.
    ASSERT_EQ(call(ann, "BJStart", {{"bet", 200}})["status"], "error");
  }
}

}  // namespace
}  // namespace bg::local

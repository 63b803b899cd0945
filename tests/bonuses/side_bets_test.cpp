#include "app/display/layers.h"
#include "app/edition/globals.h"
#include "bonuses/side_bets/in_game_betting.h"
#include "model/player/my_wallet.h"
#include "popups/game_screen.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class Match final : public StateBase, public GameScreen {
 public:
  void exitGame() override {}
  std::int32_t currentBet() const override { return 100; }
};

// Packs two faces from 1 to 6 into one number from 0 to 35. For example, 5 and 6 give 4 * 6 + 5 =
// 29.
Dices roll(int one, int other) {
  return Dices((one - 1) * 6 + other - 1);
}

class SideBets : public ViewTest {
 protected:
  SideBets() : ViewTest(TABLET) {
    loadSession({.change = [](Dict config) {
      // A bet of 29 in a match for 100 makes a stake of $28 in these tests, which is why the
      // balances of 27 and 28 further down lie just below and just at it.
      for (Dict entry : config["game_bettings"].as<List<Dict>>()) entry.set("bet", 29);
    }});
    // The state must be registered before it is set, since it is the callback that hands over the
    // match.
    Screens::add({Screens::SINGLE, Screens::GAME, [this] { return match_; }});
    Screens::setState(Screens::SINGLE);
    match_->add(rollBtn_);
    bets_ = make<InGameBetting>(
        InGameBetting::Setup{screenPopups_, rollBtn_, {match_, [this] { ++rolls_; }}});
  }

  InGameBettingLogic& logic() const { return bets_->logic(); }
  /// Opens the offer of an event, by the lucky button unless that is skipped.
  void offer(const char* event) {
    logic().checkForServerEvents(event);
    bets_->showLuckyButton(true);
    if (!sees("IGBOfferPopup.rollBtn")) tap("IGBLuckyButton.state1");
  }

  const Ref<Match> match_ = make<Match>();
  const Ref<Button> rollBtn_ = make<Button>(assets()->newYellowButton(), "game.rollBtn");
  Ref<InGameBetting> bets_;
  int rolls_ = 0;
};

TEST_F(SideBets, JudgesARollByItsEvent) {
  // A higher double also wins double_three, while five_and_six needs exactly these faces. The
  // order of the dice does not matter, as six_and_one shows with 1 and 6. The events about places
  // follow canEnter and not the faces.
  const struct {
    const char* event;
    Dices dices;
    bool canEnter;
    bool wins;
  } cases[] = {{"double_three", roll(3, 3), false, true},
               {"double_three", roll(4, 4), false, true},
               {"double_three", roll(2, 2), true, false},
               {"double_three", roll(6, 5), true, false},
               {"five_and_six", roll(5, 6), false, true},
               {"five_and_six", roll(6, 6), true, false},
               {"six_and_one", roll(1, 6), false, true},
               {"double", roll(1, 1), false, true},
               {"one_place_to_enter", roll(1, 2), true, true},
               {"two_places_to_enter", roll(6, 6), false, false}};
  for (const auto& [event, dices, canEnter, wins] : cases) {
    offer(event);
    tap("IGBOfferPopup.betAndRollBtn");
    logic().checkDices(dices, canEnter);
    EXPECT_EQ(service_->last("processGbEvent")["event"], event);
    EXPECT_EQ(service_->last("processGbEvent")["win"], wins) << event << dices.toString();
    // Judging ends the event, so the next case can make its own offer.
    EXPECT_FALSE(bets_->isEventActive());
    clock().wind(500);
  }
}

TEST_F(SideBets, ReportsASignedWinAndCountsThePrizeUp) {
  // The user and the key are fixed because the expected hash depends on them.
  Globals->userId = 12345;
  Globals->STATIC_KEY = "ABCDEFGHIJ0123456789";
  offer("double_six");
  EXPECT_TRUE(sees("Will you get double 6?") && sees("$28") && !sees("game.rollBtn"));
  // Forgets the requests made so far, so the list below holds just those of this bet, in their
  // order.
  service_->calls.clear();
  tap("IGBOfferPopup.betAndRollBtn");
  EXPECT_EQ(rolls_, 1);
  logic().checkDices(roll(6, 6), false);
  EXPECT_THAT(service_->calls, ElementsAre("setVxfFeature", "betRollGbEvent", "processGbEvent"));
  EXPECT_EQ(service_->last("processGbEvent")["hash"], "db3736fd496d1243f64764cd8ce28017");
  // The prize has counted up to $160 by 3600 ms, and the notice is gone 200 ms later.
  clock().wind(3600);
  EXPECT_TRUE(sees("You Won") && sees("$160"));
  clock().wind(200);
  EXPECT_FALSE(sees("You Won"));
}

TEST_F(SideBets, OffersTheDoubleOnEveryEighthTurnUntilThePlayerRollsOne) {
  std::vector<int> offered;
  for (int turn = 1; turn <= 40; ++turn) {
    // The check comes before the roll is counted, so turn 9 is the first to see 8 rolls and turn
    // 17 sees 16. Turn 25 would be next, but the double rolled in turn 20 ends the offers.
    logic().checkForDoubleEvent();
    logic().countRolls();
    if (bets_->isEventActive()) offered.push_back(turn);
    bets_->cancelBetting();
    logic().checkDicesForDouble(turn == 20 ? roll(2, 2) : roll(2, 1));
  }
  EXPECT_THAT(offered, ElementsAre(9, 17));
}

TEST_F(SideBets, NeedsTheStakeForTheOfferAndAgainForTheBet) {
  MyWallet::instance()->setBalance(27, 27);
  // With one coin too few the event is not even offered.
  logic().checkForBarEvents(1);
  EXPECT_FALSE(bets_->isEventActive());
  MyWallet::instance()->setBalance(28, 28);
  offer("one_place_to_enter");
  // The balance falls while the offer is open, so the stake has to be checked again at the bet.
  MyWallet::instance()->setBalance(27, 27);
  tap("IGBOfferPopup.betAndRollBtn");
  clock().wind(500);
  EXPECT_TRUE(sees("Sorry, you don't have enough coins"));
  tap("Button");
  // The roll still takes place once the message is closed, but without a bet, so no result is
  // reported.
  EXPECT_EQ(rolls_, 1);
  logic().checkDices(roll(1, 2), true);
  EXPECT_EQ(service_->count("processGbEvent"), 0U);
}

TEST_F(SideBets, TurnsTheSkipSettingOnByItselfOnlyOnce) {
  offer("double");
  tap("checkbox");
  tap("IGBOfferPopup.closeBtn");
  EXPECT_TRUE(canTap("game.rollBtn") && bets_->isEventActive());
  // Tapping the checkbox and closing the offer saves nothing; the setting is sent with the bet.
  EXPECT_EQ(service_->count("setVxfFeature"), 0U);

  tap("IGBLuckyButton.state1");
  tap("IGBOfferPopup.betAndRollBtn");
  EXPECT_EQ(service_->last("setVxfFeature")["value"], true);
  // Skipping is on now, so this call opens the offer directly, without a tap on the lucky button.
  bets_->showLuckyButton(true);
  tap("checkbox");
  tap("IGBOfferPopup.rollBtn");
  offer("double");
  tap("IGBOfferPopup.betAndRollBtn");
  // The player has switched skipping off, and a further bet must not switch it on again.
  EXPECT_EQ(service_->last("setVxfFeature")["value"], false);
}

TEST_F(SideBets, DropsTheDrawnEventWhenTheServerRefusesIt) {
  // The refusal comes first, so the second pass also shows that it does not last once the server
  // allows events again.
  for (const bool enable : {false, true}) {
    bets_->checkServerEventsEnabling();
    service_->answer("checkGbEvent", jsonText(Dict{{"enable", enable}}));
    bets_->checkForServerEvents();
    EXPECT_EQ(bets_->isEventActive(), enable);
  }
}

}  // namespace
}  // namespace bg

/*
 * Follows the popup at the end of a match while its result, the opponent's offer or departure and
 * the player's taps arrive in different orders. Each test opens it as won or lost, feeds in these
 * events and winds the clock to see the texts and buttons change. The last test looks past the
 * display at the bot's coins, which the popup settles when the result is shown.
 */
#include "match/result/end_game_popup.h"

#include "app/display/layers.h"
#include "match/bot/bot_user.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/driver/control.h"
#include "tests/match/result/result_test.h"

namespace bg {
namespace {

using ::testing::Contains;
using ::testing::ElementsAre;

class EndOfMatch : public ResultTest {
 protected:
  Ref<EndGamePopup> won(EnumMatchOver reason = EnumMatchOver::NORMAL_FINISH) {
    return show<EndGamePopup>(game_, true, ContainerMatchOver{2002, reason}, onClose_);
  }
  Ref<EndGamePopup> lost(EnumMatchOver reason = EnumMatchOver::NORMAL_FINISH) {
    return show<EndGamePopup>(game_, false, ContainerMatchOver{2002, reason}, onClose_);
  }
  // Winding stops as soon as the text shows, so calls in a row also prove the order of the steps.
  bool comesToShow(const char* text) {
    return clock().windUntil([&] { return sees(text); });
  }
};

TEST_F(EndOfMatch, CountsTheWinningsThenTheTipThenTheBalance) {
  const auto popup = won();
  // The opening balance is worked back from the result: 10950 - 1000 + 50 = 10,000. The winnings
  // count the stake of 500, then 500 + 1000, and then lose the tip of 50. The balance waits until
  // that is done.
  popup->showResult(2, 500, 1000, 50, 10950, false);
  EXPECT_TRUE(sees("x2"));
  for (const char* step : {"+$500", "+$1,500", "Tip the dealer $50", "+$1,450"}) {
    EXPECT_TRUE(comesToShow(step)) << step;
    EXPECT_TRUE(sees("Balance: $10,000")) << step;
  }
  clock().wind(2500);
  EXPECT_TRUE(sees("+$1,450"));
  EXPECT_TRUE(sees("Balance: $10,950"));
  EXPECT_TRUE(sees("You won"));
  EXPECT_EQ(popup->getField("tip_txt")->alpha(), 0) << "it has made room for the reason";
}

TEST_F(EndOfMatch, CountsALossFromZero) {
  lost(EnumMatchOver::CHOSE_TO_LOSE)->showResult(1, 500, -500, 0, 9500, false);
  EXPECT_TRUE(sees("$0"));
  EXPECT_TRUE(sees("Balance: $10,000"));
  clock().wind(3500);
  for (const char* text : {"-$500", "Balance: $9,500", "You resigned"})
    EXPECT_TRUE(sees(text)) << text;
}

TEST_F(EndOfMatch, CanBeClosedWhenNoResultComesAndStillTakesALateOne) {
  const auto popup = won();
  // Without a result the close button appears after about 15 seconds: it is missing at 14 and
  // there at 15.5.
  clock().wind(14000);
  EXPECT_FALSE(canTap("endGamePopup.closeBtn"));
  clock().wind(1500);
  EXPECT_TRUE(canTap("endGamePopup.closeBtn"));
  const Point closeBtn = findControl(world().stage(), "endGamePopup.closeBtn").place;
  EXPECT_FALSE(canTap("endGamePopup.rematchBtn"));

  popup->showResult(1, 100, 95, 5, 1090, false);
  EXPECT_TRUE(sees("Balance: $1,000"));
  clock().wind(400);
  EXPECT_FALSE(canTap("endGamePopup.closeBtn")) << "a finger may still move checkers there";
  // The late result has put the button out of reach again. This tap must do nothing, and the
  // single "closed" below proves it.
  tapAt(closeBtn);
  clock().wind(150);
  tap("endGamePopup.closeBtn");
  EXPECT_THAT(game_->calls, ElementsAre("closed"));
}

TEST_F(EndOfMatch, KeepsAnEarlyOfferForTheResultAndWaitsForTheRematch) {
  const auto popup = won();
  // An offer that comes before the result is held back, as the bubble belongs to the rematch
  // button that the result brings.
  popup->opponentOfferRematch();
  EXPECT_FALSE(sees("rematch_bubble"));
  popup->showResult(1, 100, 100, 0, 1100, false);
  EXPECT_TRUE(sees("rematch_bubble"));

  clock().wind(550);
  tap("endGamePopup.rematchBtn");
  EXPECT_THAT(game_->calls, ElementsAre("rematch"));
  EXPECT_TRUE(sees("Waiting.."));
  EXPECT_FALSE(sees("rematch_bubble"));
  popup->opponentLeft();
  clock().wind(3000);
  EXPECT_TRUE(sees("Opponent left"));
  // The departure also withdraws the offer, so that nobody accepts a rematch with an opponent who
  // is gone.
  EXPECT_FALSE(popup->didOpponentOfferRematch());
  EXPECT_FALSE(canTap("endGamePopup.doubleBtn"));
}

TEST_F(EndOfMatch, OffersDoubleOrNothingTwoSecondsAfterBothTheResultAndTheDeparture) {
  const auto popup = won();
  popup->opponentLeft();
  clock().wind(3000);
  popup->showResult(1, 100, 100, 0, 1100, true);
  // The two seconds run from the later of the two events. The departure is 3 seconds old by now,
  // yet at 1900 ms after the result the offer is still not there.
  clock().wind(1900);
  EXPECT_TRUE(sees("Opponent left"));
  EXPECT_FALSE(canTap("endGamePopup.rematchBtn"));
  EXPECT_FALSE(canTap("endGamePopup.doubleBtn"));

  clock().wind(200);
  EXPECT_TRUE(sees("Double or nothing"));
  EXPECT_FALSE(canTap("endGamePopup.doubleBtn")) << "the tap may be meant for what was there";
  clock().wind(400);
  tap("endGamePopup.doubleBtn");
  EXPECT_THAT(game_->calls, ElementsAre("double"));
  EXPECT_THAT(takeAnalytics(), Contains("Double or nothing/Accept/1"));
  EXPECT_FALSE(canTap("endGamePopup.doubleBtn"));
}

TEST_F(EndOfMatch, ItsTipPointsAtTheButtonEvenWhenTheResultComesDuringThePopIn) {
  StaticConfig->config->game_tutorials = {XML_tutorial{Tutorial::REMATCH_BTN, true}};
  const auto tips = make<Container>();
  Layers::get(Layers::STATES)->add(tips);
  Tutorial::setLayer(tips);
  const auto popup = make<EndGamePopup>(game_, true, ContainerMatchOver{}, onClose_);
  screenPopups_->showPopup(popup, {.tween = true});
  // The popup is still growing here, so a tip placed by the button's present position would end up
  // beside it.
  popup->showResult(1, 100, 100, 0, 1100, false);
  clock().wind(550);

  ASSERT_TRUE(sees("Rematch"));
  // The tip's origin is tapped in place of the button; the rematch proves that it points there.
  tapAt(tips->children().back()->localToGlobal({}));
  EXPECT_THAT(game_->calls, ElementsAre("rematch"));
  EXPECT_FALSE(sees("Rematch"));
}

TEST_F(EndOfMatch, SettlesTheBotsCoins) {
  // The opponent and the bot user must be one object, as the coins are checked on it after the
  // popup has settled them.
  const Ref<User> bot = BotUser->user = game_->opponent;
  bot->isBot = true;
  StaticConfig->config->tip_to_dealer = {.percentage = 0.05, .min_xp_level = 3, .min_bet = 100};
  const struct {
    // In the first row the bot wins 200 and pays 5 % of 200 + 100, which is 15: 1000 + 200 - 15 =
    // 1185. Level 3 and bet 100 are just enough for a tip; one less of either means none. In the
    // last row a loss of 1600 stops at zero.
    std::int32_t level, bet, delta, coinsAfter;
  } cases[]{
      {3, 100, -200, 1185},  // 5 % of 300 go to the dealer
      {2, 100, -200, 1200}, {3, 99, -200, 1200}, {3, 100, 200, 800}, {3, 800, 1600, 0},
  };
  for (const auto& each : cases) {
    bot->params.xp_level = each.level;
    bot->setTokensInLeague(1000);
    (each.delta > 0 ? won() : lost())->showResult(2, each.bet, each.delta, 0, 5000, false);
    EXPECT_EQ(bot->tokensInLeague(), each.coinsAfter) << "bet " << each.bet;
  }
}

}  // namespace
}  // namespace bg

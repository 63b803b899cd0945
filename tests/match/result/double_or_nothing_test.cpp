/*
 * Checks the double or nothing round from the offer through the dice duel to the popup with its
 * outcome. Button taps reach a recording game screen, and the close event is written to the same
 * list, so one comparison covers both what happened and in which order. Much of it turns on time:
 * the tests wind the clock to just before and just after a change, since a tap at the wrong moment
 * would stake money.
 */
#include "match/result/double_or_nothing.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "match/result/offer_play_don_popup.h"
#include "match/result/recoup_loss_popup.h"
#include "match/result/win_don_popup.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "tests/match/result/result_test.h"
#include "tests/support/scripted_page.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// The balances fit the bets: 5000 + 1450 = 6450 for the win and 5000 - 500 = 4500 for the loss.
constexpr DONData WON{.win = true, .walletBalance = 6450, .bet = 1450, .prevWalletBalance = 5000};
constexpr DONData LOST{.win = false,
                       .walletBalance = 4500,
                       .bet = 500,
                       .prevWalletBalance = 5000,
                       .oldPrice = 4.99,
                       .newPrice = 1.99};

class DoubleOrNothingTest : public ResultTest {
 protected:
  DoubleOrNothingTest() {
    App::addEventListener(
        AppEvent::CLOSE_WIN_DON,
        {game_, [this](const AppEvent& event) {
           game_->calls.emplace_back(event.data["recoup"].as<bool>() ? "recoup" : "no recoup");
         }});
  }
};

TEST_F(DoubleOrNothingTest, TheDuelAlwaysShowsTheServersOutcome) {
  // The rounds alternate between win and loss, so each outcome is tried fifteen times against
  // whatever dice the duel picks.
  for (int round = 0; round < 30; ++round) {
    const bool win = round % 2 == 0;
    const auto duel = make<DoubleOrNothing>();
    duel->playAnimation(win, onClose_);
    // The duel lasts about six seconds: it is still open at 5900 ms and has closed by 6100 ms.
    clock().wind(5900);
    EXPECT_THAT(game_->calls, IsEmpty());

    // A die's frame number is its count of dots, so the frames must add up to the score in the
    // text. Child 0 holds the dealer's dice and child 1 the player's.
    const auto sumOf = [&](std::size_t child, const char* score) {
      const Controls dice(duel->at(child).as<SpriteWrapper>()->wrapped().as<Container>());
      const int sum = dice.get<Clip>("dots1")->frame() + dice.get<Clip>("dots2")->frame();
      EXPECT_EQ(duel->at(2).as<Container>()->child<TextField>(score)->text(), std::to_string(sum));
      return sum;
    };
    const int lead = sumOf(1, "my_score") - sumOf(0, "dealer_score");
    // A loss of 5 to 8 gives a lead of -3, which is negated to 3. A tie gives 0 and fails either
    // way.
    EXPECT_GT(win ? lead : -lead, 0);
    clock().wind(200);
    EXPECT_THAT(std::exchange(game_->calls, {}), ElementsAre("closed"));
  }
}

TEST_F(DoubleOrNothingTest, ADisposedDuelNeverCallsBack) {
  const auto duel = make<DoubleOrNothing>();
  duel->playAnimation(true, onClose_);
  clock().wind(1000);
  duel->dispose();
  // This runs to 7000 ms in all, past the moment when the duel would have closed.
  clock().wind(6000);
  EXPECT_THAT(game_->calls, IsEmpty());
}

TEST_F(DoubleOrNothingTest, AWinDoublesTheOfferedAmountAndCanBePlayedAgain) {
  show<OfferPlayDONPopup>(1450, game_, onClose_);
  EXPECT_TRUE(sees("$1,450"));
  tap("offerPlayDONPopup.doubleBtn");

  show<WinDONPopup>(game_, WON);
  EXPECT_TRUE(sees("Balance: $5,000"));
  clock().wind(2500);
  // The win shows twice the bet, 2 * 1450, while the balance rises by the bet alone.
  EXPECT_TRUE(sees("+$2,900"));
  EXPECT_TRUE(sees("Balance: $6,450"));
  EXPECT_FALSE(canTap("winDonPopup.playAgainBtn"));
  tap("winDonPopup.doubleBtn");
  // Doubling leaves the popup open, so it can still be closed, and closing reports that no recoup
  // is wanted.
  tap("winDonPopup.closeBtn");
  EXPECT_THAT(game_->calls, ElementsAre("double", "double", "no recoup"));
  EXPECT_THAT(takeAnalytics(), ElementsAre("Double or nothing Offer/Accept/1"));
}

// A tap at the button's place stakes again only if the player can have seen the button. The place
// is found once, on a popup that has settled, and is then tapped blindly while new popups open
// over it.
TEST_F(DoubleOrNothingTest, OnlyWhoHasSeenTheButtonStakesByATap) {
  for (const bool isWin : {true, false}) {
    const DONData& result = isWin ? WON : LOST;
    const char* const button = isWin ? "winDonPopup.doubleBtn" : "winDonPopup.playAgainBtn";
    show<WinDONPopup>(game_, result);
    clock().wind(3000);
    const auto [place, problem] = findControl(world().stage(), button);
    ASSERT_EQ(problem, "");
    for (const std::int64_t pause : {300, 700, 1200}) {
      SCOPED_TRACE(std::string(button) + " " + std::to_string(pause));
      tapAt(place);
      game_->calls.clear();
      clock().wind(pause / 2);
      // The new popup opens halfway between two taps of the series, as it would under a player who
      // keeps tapping.
      show<WinDONPopup>(game_, result);
      clock().wind(pause / 2);
      // Each tap puts the button off again, even at the slowest pace: with a pause of 1200 the
      // taps fall at 0, 1200 and 2400.
      for (std::int64_t passed = 0; passed < 3000; passed += pause) {
        tapAt(place);
        clock().wind(pause);
      }
      EXPECT_THAT(game_->calls, IsEmpty());

      // The loop has already let one pause pass since its last tap, so the total is 1850 ms, which
      // leaves 350 ms to react.
      clock().wind(1850 - pause);  // it shows 1.5 s after the last tap, and a quick player reacts
      tapAt(place);
      EXPECT_THAT(game_->calls, ElementsAre(isWin ? "double" : "playAgain"));
    }

    clock().wind(1600);  // who has paused by then sees the button at once, and may react as quickly
    show<WinDONPopup>(game_, result);
    game_->calls.clear();
    clock().wind(300);
    tapAt(place);
    EXPECT_THAT(game_->calls, ElementsAre(isWin ? "double" : "playAgain"));

    clock().wind(1600);
    show<WinDONPopup>(game_, result);
    game_->calls.clear();
    clock().wind(100);
    // The early tap is refused and also starts the wait anew. That is why the tap at 300 ms fails
    // here, though it counted in the case above.
    tapAt(place);  // a double tap that was meant for what lay there before
    clock().wind(200);
    tapAt(place);
    EXPECT_THAT(game_->calls, IsEmpty());
  }
}

TEST_F(DoubleOrNothingTest, ALossOnAPhoneOnlyOffersANewOpponent) {
  show<WinDONPopup>(game_, LOST);
  clock().wind(2500);
  for (const char* text : {"You Lost", "$0", "Balance: $4,500"}) EXPECT_TRUE(sees(text)) << text;
  EXPECT_FALSE(canTap("winDonPopup.doubleBtn"));
  EXPECT_FALSE(canTap("winDonPopup.recoupBtn"));
  tap("winDonPopup.playAgainBtn");
  EXPECT_THAT(game_->calls, ElementsAre("playAgain"));
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(DoubleOrNothingTest, ALossOnTheWebCanBeRecoupedThroughThePage) {
  Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
  Art::setDevice("web");
  const auto page = make<ScriptedPage>();
  // The page has to offer this function before the popup is shown; its return lets the recoup
  // popup close.
  page->functions["qdr.backgammon.store.recoup"] = [](const List<Value>&) { return Value(); };
  JavaScript::setPage(page);

  show<WinDONPopup>(game_, LOST);
  clock().wind(2000);
  EXPECT_TRUE(canTap("winDonPopup.playAgainBtn"));
  tap("winDonPopup.recoupBtn");
  show<RecoupLossPopup>("match-7", LOST, onClose_);
  for (const char* text : {"$500", "$4.99", "Now $1.99"}) EXPECT_TRUE(sees(text)) << text;
  tap("recoupLossPopup.recoupBtn");

  // The first entry comes from the close event of the result popup, the second from the recoup
  // popup after the page was called.
  EXPECT_THAT(game_->calls, ElementsAre("recoup", "closed"));
  ASSERT_EQ(page->calls.size(), 1u);
  EXPECT_THAT(page->calls[0].second.items(), ElementsAre(Value("match-7"), Value("Recoup")));
}

}  // namespace
}  // namespace bg

#include "app/edition/globals.h"
#include "app/helpers/static_gui.h"
#include "model/player/my_wallet.h"
#include "popups/game_screen.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"
#include "tests/support/temp_folder.h"

#include <set>

namespace bg {
namespace {

constexpr std::int64_t DAY = 86'400'000;
constexpr const char* COUNTED = "Visit tomorrow and get another free spin";

Text money(std::int32_t coins) {
  return "$" + StaticGUI::commaNum(coins);
}

class BonusFlow : public MatchFlowTest {
 protected:
  void expectBalance(TestApp& app, std::int32_t coins) {
    app.until([coins] { return sees(money(coins)); });
    EXPECT_EQ(coinsOf(app).wallet, coins);
  }
  /// Places the side bet on offer and returns whether it won. The player's card shows the server's
  /// coins without the match's stake.
  bool bet(TestApp& app) {
    const std::int32_t before = coinsOf(app).wallet;
    app.tap("IGBLuckyButton.state1");
    app.tap("IGBOfferPopup.betAndRollBtn");
    app.until([before] { return MyWallet::instance()->walletBalance() != before; });
    const std::int32_t after = coinsOf(app).wallet;
    app.see(after > before ? "You Won" : "Better luck next time!");
    app.tap("my_avatar");
    app.see(money(after - app.run([] { return GameScreen::current()->currentBet(); })));
    app.tap("userInfo.closeBtn");
    return after > before;
  }
};

TEST_F(BonusFlow, TheStreakGrowsForSevenDaysAndStartsAgainAfterAMissedOne) {
  const TempFolder device;
  std::int32_t coins = 5000;
  order("popups", {{"on", "slot"}});
  for (const std::int32_t streakBonus : {100, 200, 300, 400, 500, 700, 1000, 100}) {
    order("daily", {{"prize", 2}});
    TestApp& ann = startApp({.files = device.path});
    ann.tap("stateLogin.loginGuestBtn");
    ann.until([] { return sees(COUNTED); });
    ann.see("Total " + money(250 + streakBonus));
    ann.tap("slot.closeBtn");
    expectBalance(ann, coins += 250 + streakBonus);
    kill(ann);
    clock().wind(streakBonus == 1000 ? 2 * DAY : DAY);
  }
}

TEST_F(BonusFlow, ThePageSellsSpins) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.tap("lobbyTopBar.slotBtn");
  ann.until([] { return sees(COUNTED); });
  ann.tap("slot.buyBtn");
  ann.see("Spin (5 left)");
}

TEST_F(BonusFlow, OffersTheSpinsThatWerePaidForAndNoOthers) {
  order("popups", {{"on", "slot"}});
  TestApp& ann = startApp();
  ann.command("billing own extra_spins");
  ann.tap("stateLogin.loginGuestBtn");
  ann.command("wait 15000");  // a count that comes during the free spin is asked for again
  ann.see("Spin (5 left)");
  kill(ann);

  // The cancelled purchase is preceded by a successful one, of coins that were paid for before.
  order("popups", {{"on", "slot"}});
  TestApp& bob = startApp();
  bob.command("billing own coins_5000");
  bob.command("server faults?api=reportPurchase&fail=garbage&times=1");
  bob.tap("stateLogin.loginGuestBtn");
  bob.see("CLOSE");
  settle();
  bob.tap("CLOSE");
  bob.until([] { return sees(COUNTED); });
  bob.command("billing cancel");
  bob.tap("slot.buyBtn");
  bob.tap("CLOSE");
  EXPECT_TRUE(bob.sees("Buy +5 spins for $0.99"));
}

TEST_F(BonusFlow, AllFiveStagesOfTheMegaBonusPay) {
  TestApp& ann = playerInLobby();
  std::int32_t coins = 5000;
  for (const std::int32_t bonus : {100, 150, 250, 400, 2000}) {
    const char* button = bonus == 2000 ? "megaBonus.megaCollectBtn" : "megaBonus.collectBtn";
    for (int minutes = 0; minutes < 70 && !ann.canTap(button); ++minutes) {
      clock().wind(60'000);
      ann.command("press 1 1");  // keeps the session from ending for lack of input
      ann.command("release 1 1");
    }
    ann.tap(button);
    expectBalance(ann, coins += bonus);
  }
  ann.until([] { return !sees("megabonus_panel"); });
}

/// Random moves against the bot put many pieces on the bar, and each is a chance of a bet.
TEST_F(BonusFlow, SideBetsAreWonAndLostOnATablet) {
  std::set<bool> outcomes;
  for (int match = 0; match < 5 && outcomes.size() < 2; ++match) {
    order("account", {{"level", 7}});
    TestApp& ann = playerInBotMatch({.device = TABLET});
    ann.run([] { Globals->isUncheckedIGB = true; });  // every offer begins with the lucky button
    ann.command("server faults?api=betRollGbEvent&fail=silence");  // the report alone settles a bet
    ann.command("server faults?api=processGbEvent&fail=lost");
    while (outcomes.size() < 2 && nextToAct({ann})) {
      if (ann.canTap("IGBLuckyButton.state1")) {
        outcomes.insert(bet(ann));
      } else {
        ann.command(ann.canTap("doublePopup.doubleBtn") ? "tap doublePopup.doubleBtn" : "turn");
      }
    }
    kill(ann);
  }
  EXPECT_EQ(outcomes.size(), 2U);
}

}  // namespace
}  // namespace bg

/*
 * One test runs for each call that moves coins: the server carries the call out, but its reply is
 * lost once. The table holds the steps that lead to the call, and the test plays them from the
 * lobby and then compares the balance on the screen with the server's account.
 */
#include "app/helpers/static_gui.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

/// A call that moves coins, and the commands that lead to it from the lobby.
struct CoinCall {
  // Names both the request whose reply is lost and the test itself, so it must be unique in the
  // table and fit a test name.
  const char* method;
  std::vector<const char*> commands;
  // Which popups the server is told to turn on. Rows that start from a popup need it to open by
  // itself.
  const char* popups = "none";
  const char* signIn = "stateLogin.loginGuestBtn";  ///< null: the web edition
};

class LostReply : public MatchFlowTest, public ::testing::WithParamInterface<CoinCall> {};

INSTANTIATE_TEST_SUITE_P(
    All, LostReply,
    ::testing::Values(
        CoinCall{"purchaseItem",
                 {"tap lobbyTopBar.storeBtn", "wait 800", "tap item_1/item.buyWithCoinsBtn"}},
        CoinCall{"reportPurchase", {"tap lobbyTopBar.buyBtn", "tap coinsStore.buyBtn"}},
        CoinCall{
            "pagePurchase", {"tap lobbyTopBar.buyBtn", "tap coinsStore.buyBtn"}, "none", nullptr},
        CoinCall{"collectMegaBonusStage", {"tap megaBonus.collectBtn"}},
        CoinCall{
            "giveUserCoupon",
            {"open https://backgammon.localhost/get?coupon=gift", "tap couponPopup.acceptBtn"}},
        CoinCall{"acceptUserGift",
                 {"tap collectGiftsListItem.collectBtn"},
                 "collectGifts",
                 "stateLogin.loginBtn"},
        CoinCall{
            "rateApp",
            {"tap rateUsStars.sendBtn", "tap rateUsConfirm.rateBtn", "tap rateUsPopup.collectBtn"},
            "rate"},
        CoinCall{"spin", {}, "slot"},
        CoinCall{"doubleOrNothing",
                 {"tap location_1", "turn", "wait 15000", "tap game.doubleBtn",
                  "until endGamePopup.closeBtn", "tap endGamePopup.closeBtn",
                  "tap offerPlayDONPopup.doubleBtn"}},
        CoinCall{"HoLPlay", {"tap lobbyView.highOrLowBtn", "tap hol.highBtn"}, "none", nullptr},
        CoinCall{"BJStart", {"tap lobbyView.blackJackBtn", "tap bj.playBtn"}, "none", nullptr},
        CoinCall{"slotspl", {"tap lobbyView.slotsBtn", "tap slots.spinBtn"}, "none", nullptr}),
    [](const auto& test) { return std::string(test.param.method); });

TEST_P(LostReply, LeavesTheServersBalanceOnTheScreen) {
  const auto& [method, commands, popups, signIn] = GetParam();
  // These orders come before the app starts. They fix the balance, the tips, the popups, the
  // draws, the dice and the bot's answers, so that the same taps meet the same screens in every
  // run.
  order("account", {{"wins", 3}, {"coins", 5000}});
  order("tips", {{"seen", "all"}});
  order("popups", {{"on", popups}});
  order("gift", {{"from", 101}});
  order("minigames", {{"free", 0}, {"draws", "1,1,1,2,3,4,5,6,7"}});
  order("bot", {{"doubles", "decline"}, {"rematch", "never"}});
  order("dice", {{"seed", 7}});
  order("draw", {{"result", "lose"}});
  onServer([&](local::Backend& server) {
    // Only the first reply is lost, so a repeated call or a later question for the balance gets
    // through.
    server.api->faults().order({.api = method, .fail = "lost", .times = 1});
  });

  // The web edition has no login button to tap and goes to the lobby by itself.
  TestApp& ann = startApp({.launch = {.edition = signIn == nullptr ? "web" : "mobile"}});
  if (signIn != nullptr) ann.tap(signIn);
  ann.until(isInLobby);
  for (const char* command : commands) {
    ann.command("wait 3000");  // until popups have opened and dice have landed
    ann.command(command);
  }
  ann.command("wait 16000");  // longer than any view waits for its answer
  const std::int32_t booked = coinsOf(ann).wallet;
  // Shows that the server really booked the call. If the steps had missed it, the balance would
  // still be 5000 and the last check would pass without proving anything. The store purchase, for
  // example, leaves 4500.
  EXPECT_NE(booked, 5000);
  ann.see("$" + StaticGUI::commaNum(booked));
}

}  // namespace
}  // namespace bg

/*
 * Plays the offers a player meets in the lobby: popups in a queue, coupons, announcements,
 * invitations and tips, and how they make way for matches and for one another. Orders to the
 * server are given before the app starts, because they decide what the lobby will show; then taps
 * walk through the queue. A tap on a popup's button doubles as the check that this popup has come.
 * Payments are checked against a starting balance of 5,000 coins.
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/java_script.h"
#include "app/shell.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "model/player/my_wallet.h"
#include "popups/app_popups.h"
#include "runtime/device/device.h"
#include "store/items/store_container.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

constexpr const char* COUPON_LINK = "open https://backgammon.localhost/get?coupon=";

class PromotionsFlow : public MatchFlowTest {
 protected:
  // `popups` lists the popups that the server switches on, separated by commas. The web edition
  // needs no tap on a login button, so it is enough to wait for the lobby.
  TestApp& webPlayer(const char* popups) {
    order("account", {{"wins", 3}, {"level", 3}});
    order("popups", {{"on", popups}});
    TestApp& app = startApp({.launch = {.edition = "web"}});
    app.until(isInLobby);
    return app;
  }
  static void waitForBalance(TestApp& app, std::int32_t coins) {
    app.until([=] { return MyWallet::instance()->currentBalance() == coins; });
  }
  // This also holds before the first popup has come, so it says something only once one has been
  // seen or asked for.
  static void waitForNoPopup(TestApp& app) {
    app.until([] { return !AppPopups::instance()->msm()->isShowing(); });
  }
  static void leaveMatch(TestApp& app) {
    app.run([] { Shell::instance()->backToLobby(); });
    app.until(isInLobby);
  }
};

TEST_F(PromotionsFlow, TheWelcomeBonusLeadsIntoTheFirstMatchAndTheQueueFollowsIt) {
  for (const char* button : {"welcomeBonusPopup.playBtn", "welcomeBonusPopup.closeBtn"}) {
    order("popups", {{"on", "welcome,store"}});
    TestApp& ann = playerInLobby();
    ann.tap(button);
    waitForMatch(ann);
    // The store popup is still in the queue at this point. It must not cover the match and has to
    // come after the return to the lobby.
    EXPECT_FALSE(ann.run([] { return AppPopups::instance()->msm()->isShowing(); }));
    leaveMatch(ann);
    ann.see("coinsStore.buyBtn");
    kill(ann);
  }
}

TEST_F(PromotionsFlow, ACouponLinkPaysOnce) {
  TestApp& ann = playerInLobby();
  settle();  // the question for a special sale would come again after the coupon
  for (const char* text : {"free coins", "oops"}) {
    ann.command(Text(COUPON_LINK) + "gift");
    ann.see(text);
    ann.tap("couponPopup.acceptBtn");
    waitForNoPopup(ann);
    EXPECT_FALSE(ann.canTap("location_1")) << "a second tap would start a match";
    waitForBalance(ann, 6000);
    EXPECT_EQ(ann.run([] { return Globals->coupon(); }), "");
  }
  // In the second round the wait for 6000 is met at once, since the first had already paid 1000. A
  // second payment would show here, in the wallet read at the end.
  EXPECT_EQ(coinsOf(ann).wallet, 6000);
}

TEST_F(PromotionsFlow, EachCouponPaysWhatItPromisesAlsoWhenAnotherOneComes) {
  TestApp& ann = playerInLobby();
  const auto openLink = [&](const char* id) { ann.command(Text(COUPON_LINK) + id); };
  // Only the first lookup is slow, so the answer for "palace" comes after the one for "gift". It
  // must not replace the coupon that was opened last.
  ann.command("server faults?api=issueCoupon&delay=3000&times=1");
  openLink("palace");
  openLink("gift");
  ann.see("A gift for you");
  ann.command("wait 4000");  // until the first answer has come
  EXPECT_TRUE(ann.sees("A gift for you"));

  // Now the payment for "gift" is under way while "palace" opens. The late reply must add its 1000
  // without closing the new popup, which then pays its own 500: 5000, 6000, 6500.
  ann.command("server faults?api=giveUserCoupon&delay=3000&times=1");
  ann.tap("couponPopup.acceptBtn");
  openLink("palace");
  ann.see("A royal invitation");
  waitForBalance(ann, 6000);
  ann.command("wait 500");
  EXPECT_TRUE(ann.sees("A royal invitation"));
  ann.tap("couponPopup.acceptBtn");
  waitForBalance(ann, 6500);
  waitForMatch(ann);
}

TEST_F(PromotionsFlow, AConfiguredCouponPlaysItsLocationAndIsNotOfferedAgain) {
  order("coupon", {{"id", "palace"}});
  TestApp& ann = playerInLobby();
  ann.tap("couponPopup.acceptBtn");
  waitForMatch(ann);
  leaveMatch(ann);
  EXPECT_EQ(ann.run([] { return Globals->coupon(); }), "");
}

TEST_F(PromotionsFlow, ACouponThatWasClosedBeforeItsRedemptionShowedIsOfferedOnceMore) {
  order("coupon", {{"id", "gift"}});
  TestApp& ann = playerInLobby();
  ann.command("server faults?api=giveUserCoupon&delay=3000&times=1");
  ann.tap("couponPopup.acceptBtn");
  ann.tap("couponPopup.closeBtn");
  ann.command("wait 4000");
  // The popup was closed before the reply came, so the player has not seen the result. The first
  // return to the lobby shows it as a used coupon, and the second must stay quiet.
  for (const bool isOffered : {true, false}) {
    ann.run([] { Shell::instance()->backToLobby(); });
    settle();
    EXPECT_EQ(ann.sees("You have used this coupon already"), isOffered);
    if (isOffered) ann.tap("couponPopup.closeBtn");
  }
}

TEST_F(PromotionsFlow, ACouponThatCannotBeLookedUpFreesTheScreenAndIsKept) {
  TestApp& ann = playerInLobby();
  // The silence hits the lookup of "gift", while "unknown" gets an answer. Both ways the popup
  // goes away, and the id of the latest link stays in `Globals`.
  ann.command("server faults?api=issueCoupon&fail=silence&times=1");
  for (const Text id : {"gift", "unknown"}) {
    ann.command(COUPON_LINK + id);
    waitForNoPopup(ann);
    EXPECT_EQ(ann.run([] { return Globals->coupon(); }), id);
  }
}

TEST_F(PromotionsFlow, AHighRatingOpensTheStorePageAndEarnsTheBonus) {
  order("popups", {{"on", "rate"}});
  TestApp& ann = playerInLobby();
  ann.command("wait 1000");
  // The stars are sent as they stand, without choosing any, and that already counts as a high
  // rating. The bonus of 1000 is collected in the last popup.
  for (const char* button :
       {"rateUsStars.sendBtn", "rateUsConfirm.rateBtn", "rateUsPopup.collectBtn"}) {
    ann.tap(button);
  }
  waitForBalance(ann, 6000);
  EXPECT_EQ(ann.world().device().opened().size(), 1U);
}

TEST_F(PromotionsFlow, TheWebsQueuePlaysInOrderAndEachPopupCanBeClosed) {
  TestApp& ann = webPlayer("announcements,premium,like,email,vip");
  ann.tap("announcementPopup.closeBtn");
  ann.tap("premiumPopup.closeBtn");
  // The like popup belongs to the web page, so there is nothing to close in the app: it is enough
  // that the page was called, and the queue moves on by itself.
  ann.command("page-called qdr.backgammon.ui.forms.likePopup.show");
  ann.tap("emailPopup.closeBtn");
  ann.tap("registerEmailPopup.closeBtn");
  waitForNoPopup(ann);
}

TEST_F(PromotionsFlow, PlayNowKeepsTheRestOfTheQueueForTheNextLobby) {
  TestApp& ann = webPlayer("announcements,email");
  ann.tap("announcementPopup.actionBtn");
  waitForMatch(ann);
  EXPECT_FALSE(ann.sees("emailPopup.closeBtn"));
  leaveMatch(ann);
  ann.tap("items_btn");
  ann.command("page-called qdr.backgammon.backgammonRssClick");
}

TEST_F(PromotionsFlow, PopupsThatGiveWayToAnInvitationComeOnceItIsDeclinedOrAfterTheNextMatch) {
  // Starts a player whose popups meet an invitation from 101, gets rid of the invitation by
  // declining it or by playing a match, and then closes what `buttons` names. Those are the popups
  // still due: after the match on the web the email and sign-up popups come, but the announcement
  // is not expected again.
  const auto play = [this](const Text& edition, const char* popups, bool declines,
                           const std::vector<const char*>& buttons) {
    order("account", {{"wins", 3}});
    order("popups", {{"on", popups}});
    order("invite", {{"from", 101}});
    TestApp& ann = startApp({.launch = {.edition = edition}});
    if (edition == "mobile") ann.tap("stateLogin.loginBtn");
    ann.see("Do you want to play?");
    settle();
    if (declines) {
      ann.tap("friendsInviteNotification.closeBtn");
    } else {
      ann.tap("location_1");
      waitForMatch(ann);
      leaveMatch(ann);
    }
    ann.command("wait 12000");  // the daily bonus spins
    for (const char* button : buttons) ann.tap(button);
    waitForNoPopup(ann);
    kill(ann);
  };
  play("web", "announcements,email,vip", false,
       {"emailPopup.closeBtn", "registerEmailPopup.closeBtn"});
  play("mobile", "slot", true, {"slot.closeBtn"});
  quietLink();  // the invitation is known before the lobby opens
  play("mobile", "slot", true, {"slot.closeBtn"});
}

TEST_F(PromotionsFlow, GetItNowBuysTheItemAtTheSecondTapAndTakesItIntoUse) {
  order("announcement", {{"type", "get-it-now"}, {"id", 1}, {"picture", "dice"}});
  TestApp& ann = webPlayer("announcements");
  ann.tap("Get it now");
  // The first tap only turns the label into "It's yours!". A second one right behind it must not
  // buy, so the balance is still 5000 a second later; the deliberate tap then takes 500.
  ann.tap("It's yours!");  // of a double click
  ann.command("wait 1000");
  EXPECT_EQ(coinsOf(ann).wallet, 5000);
  ann.tap("It's yours!");
  waitForBalance(ann, 4500);
  ann.tap("lobbyTopBar.storeBtn");
  ann.see("In-Use (5 games)");
}

TEST_F(PromotionsFlow, TheOtherActionsReachTheirFeatures) {
  const std::array<const char*, 3> cases[] = {
      {"play-with-friend-button", "Play with a friend", "see friendsInvitePopup.closeBtn"},
      {"send-free-gifts-button", "Send free gifts", "see freeGiftsPopup.closeBtn"},
      {"buy-it-now", "Buy it now", "page-called qdr.backgammon.store.purchaseItemFb"}};
  // `check` is a whole command: it either looks for the popup that the action opens or asks
  // whether the page was called.
  for (const auto& [type, label, check] : cases) {
    order("announcement", {{"type", type}, {"id", 8}});
    TestApp& ann = webPlayer("announcements");
    settle();
    ann.tap(label);
    ann.command(check);
    kill(ann);
  }
}

TEST_F(PromotionsFlow, AnAnnouncementAlwaysHasAWayOut) {
  // Each announcement is paired with the control that gets the player past it. A null pointer
  // means that no tap is needed, as with a picture that cannot be loaded. The email popup next in
  // the queue proves that the announcement has let go.
  const std::pair<Dict, const char*> cases[] = {
      {{{"closable", false}}, "announcementPopup.closeBtn"},
      {{{"closable", false}, {"url", "https://localhost/news"}}, "announcementPopup.picture"},
      {{{"closable", false}, {"type", "mobile-promo"}}, "download_2"},
      {{{"type", "its-yours"}}, "announcementPopup.actionBtn"},
      {{{"picture", "missing"}}, nullptr}};
  for (const auto& [announcement, wayOut] : cases) {
    order("announcement", announcement);
    TestApp& ann = webPlayer("announcements,email");
    if (wayOut != nullptr) ann.tap(wayOut);
    ann.see("emailPopup.closeBtn");
    kill(ann);
  }
}

TEST_F(PromotionsFlow, ThePremiumPopupFollowsTheSubscription) {
  TestApp& ann = webPlayer("premium");
  ann.tap("premiumPopup.subscribeBtn");
  ann.tap("premiumPopup.subscribeBtn");
  ann.until([] { return Globals->isPremium; });
  settle();
  EXPECT_EQ(ann.run([] { return JavaScript::call("qdr.bg.user.subscriptions.isTrial"); }), true);
  // The page brings the popup back after each closing. A subscriber first finds the cancel button
  // there, and once that has been tapped, the next showing offers the subscription again.
  for (const char* button : {"premiumPopup.cancelBtn", "premiumPopup.subscribeBtn"}) {
    ann.tap("premiumPopup.closeBtn");
    waitForNoPopup(ann);
    ann.command("wait 1000");
    ann.command("page showPremiumMessage");
    ann.tap(button);
  }
}

TEST_F(PromotionsFlow, TheVipSignUpEarnsACouponThatIsOfferedUntilItIsRedeemed) {
  for (const bool isReplyLost : {false, true}) {
    TestApp& ann = webPlayer("vip");
    ann.tap("Type your email");
    ann.command("type ann@example.org");
    if (isReplyLost) ann.command("server faults?api=vipEmail&fail=lost&times=1");
    ann.tap("registerEmailPopup.joinBtn");
    // The server has taken the sign-up although its reply was lost. The app closes the popup
    // without a coupon, and the reload then has to offer it. Either way it pays 2500, from 5000 to
    // 7500.
    if (isReplyLost) {
      waitForNoPopup(ann);
      ann.command("page-reload");
    }
    ann.tap("couponPopup.acceptBtn");
    waitForBalance(ann, 7500);
    ann.command("page-reload");
    ann.command("wait 5000");
    EXPECT_FALSE(ann.sees("couponPopup.acceptBtn"));
    kill(ann);
  }
}

TEST_F(PromotionsFlow, TheCoinPacksFollowTheSecondSignUpAndSellOnePackForATap) {
  for (const auto& [control, coins] : {std::pair{"chips2/deserveCoinsPopup.buyBtn", 15000},
                                       {"chips1", 5000},
                                       {"deserveCoinsPopup.closeBtn", 0}}) {
    TestApp& ann = webPlayer("vip,deserve");
    ann.tap("registerEmailPopup.closeBtn");
    seekMatch(ann);
    waitForMatch(ann);
    leaveMatch(ann);
    ann.tap("registerEmailPopup.closeBtn");
    ann.command("wait 2000");
    // Read after the match, so that the match itself does not enter the difference. The wait of 5
    // seconds after the tap leaves time for a second pack, which would spoil the exact sum.
    const std::int32_t before = coinsOf(ann).wallet;
    ann.tap(control);
    ann.command("wait 5000");
    EXPECT_EQ(coinsOf(ann).wallet - before, coins);
    EXPECT_FALSE(ann.sees("deserveCoinsPopup.closeBtn"));
    kill(ann);
  }
}

TEST_F(PromotionsFlow, ATipWaitsUntilThePopupsHaveClosed) {
  order("account", {{"wins", 3}});
  order("coupon", {{"id", "gift"}});
  order("popups", {{"on", "slot,rate,tips"}});
  TestApp& ann = playerInLobby();
  // The configured coupon comes between the slot and the rating, though the popup order does not
  // list it. Before each closing the tip gets 12 seconds in which it must not appear.
  for (const char* button : {"slot.closeBtn", "couponPopup.closeBtn", "rateUsStars.closeBtn"}) {
    ann.command("wait 12000");
    EXPECT_FALSE(ann.sees("tutorialBubble.closeBtn")) << button;
    ann.tap(button);
  }
  ann.see("tutorialBubble.closeBtn");
}

TEST_F(PromotionsFlow, TipsWaitForWhateverCoversTheLobby) {
  TestApp& ann = webPlayer("itemsStore,tips");
  const auto expectNoTip = [&](const char* where) {
    ann.command("wait 8000");
    EXPECT_FALSE(ann.sees("tutorialBubble.closeBtn")) << where;
  };
  expectNoTip("store");
  EXPECT_TRUE(ann.run([] { return StoreContainer::INSTANCE()->isOpened(); }));
  // Both steps happen in one call, so the lobby is not left uncovered between the store and the
  // game, and no tip can slip in.
  ann.run([] {
    StoreContainer::INSTANCE()->close();
    MiniGameContainer::getInstance()->openMiniGame(MiniGames::SLOTS);
  });
  expectNoTip("mini-game");
  ann.run([] {
    MiniGameContainer::getInstance()->openMiniGame(MiniGames::SLOTS);  // closes it
    App::dispatchEvent(AppEvent::OPEN_LEADERBOARD_TOP);
  });
  expectNoTip("leaderboard");
  ann.run([] { App::dispatchEvent(AppEvent::CLOSE_LEADERBOARD_TOP); });
  ann.see("tutorialBubble.closeBtn");

  // The player is already in the lobby, so the order has to name the user, unlike the orders given
  // before a start.
  order("invite", {{"user", userIdOf(ann)}, {"from", 101}});
  ann.command("wait 21000");  // until the next poll
  expectNoTip("invitation");
  ann.tap("friendsInviteNotification.closeBtn");
  ann.see("tutorialBubble.closeBtn");
}

TEST_F(PromotionsFlow, TheRequestForARatingIsNotLostUnderAMatchThatStarts) {
  order("account", {{"wins", 3}});
  order("popups", {{"on", "rate"}});
  TestApp& ann = startApp();
  ann.command("server faults?api=showRatePopup&delay=1000&times=1");
  ann.tap("stateLogin.loginGuestBtn");
  ann.tap("location_1");
  // The request for a rating is answered after 1000, when the search for a match has begun but the
  // lobby is still showing. The popup has to hold back even then.
  ann.command("wait 1500");
  EXPECT_TRUE(ann.run(isInLobby));
  EXPECT_FALSE(ann.sees("RateUsStarsPopup"));
  // Switches the popups off for this player, so the lobby after the match gets no new request. The
  // rating popup closed at the end can then only be the one held back before.
  order("popups", {{"user", ann.run([] { return Globals->userId; })}, {"on", "none"}});
  waitForMatch(ann);
  leaveMatch(ann);
  ann.tap("rateUsStars.closeBtn");
}

}  // namespace
}  // namespace bg

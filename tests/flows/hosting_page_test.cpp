/*
 * Runs the web edition inside a page that can reload, change its size, open the store and let its
 * session expire. Players enter the lobby or a match, the page does something to them, and the app
 * has to carry on with its match, coins, popups and error reports intact. Changes of size are
 * judged by the scale and place of what is drawn.
 */
#include "app/helpers/display_utils.h"
#include "app/screens/screens.h"
#include "app/shell.h"
#include "framework/errors/my_error_handler.h"
#include "popups/app_popups.h"
#include "popups/notices/login_popup.h"
#include "popups/popup_manager.h"
#include "room/client/room_logic.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

class HostingPageFlow : public MatchFlowTest {
 protected:
  // The wins, the level and the seen tips are ordered before the app starts, so that no newcomer's
  // tip gets in the way.
  TestApp& webPlayer() {
    order("account", {{"wins", 3}, {"level", 3}});
    order("tips", {{"seen", "all"}});
    TestApp& app = startApp({.launch = {.edition = "web"}});
    app.until(isInLobby);
    return app;
  }
  void takeIntoMatch(const Players& players) {
    // Everyone seeks before anyone is waited for; two players can only be paired once both are
    // seeking.
    for (TestApp& app : players) seekMatch(app);
    for (TestApp& app : players) waitForMatch(app);
  }
};

TEST_F(HostingPageFlow, AnExpiredSessionIsRenewedAfterTheMatch) {
  TestApp& ann = webPlayer();
  takeIntoMatch({ann});
  const Ref<StateBase> match = ann.run(Screens::getState);
  settle();
  ann.command("server expire");
  ann.command("wait 10000");
  // The very same state object must still be current: the expired session may be renewed only
  // after the match.
  EXPECT_EQ(ann.run(Screens::getState), match);
  ann.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
  ann.until(isInLobby);
}

TEST_F(HostingPageFlow, TheOpponentOfAPlayerWhoReloadsNeedNotWait) {
  TestApp& ann = webPlayer();
  TestApp& bob = webPlayer();
  takeIntoMatch({ann, bob});
  ann.command("page-reload");
  bob.until([] { return !Shell::instance()->isGameInProgress(); }, 5000);
  // The player who reloads forfeits, so the other wins one stake at once instead of waiting for a
  // return.
  EXPECT_EQ(coinsOf(bob).wallet, 5000 + MIN_BET);

  ann.until(isInLobby);
  // A result of -1 means that the report was not sent, so reporting must work again in the
  // reloaded page.
  EXPECT_NE(ann.run([] { return MyErrorHandler::sendReport("after the reload"); }), -1);
  ann.expectReport("after the reload");
}

TEST_F(HostingPageFlow, AReloadWhileATipShowsReachesTheLobby) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.tap("location_1");
  ann.until([] { return sees("TutorialBubble"); });
  // The slow configuration stretches the start after the reload, while the tip from before was
  // still showing.
  ann.command("server faults?api=getConfig&delay=500");
  ann.command("page-reload");
  ann.until(isInLobby);
}

TEST_F(HostingPageFlow, APurchaseIsPaidOnceHoweverOftenBuyIsTapped) {
  TestApp& ann = webPlayer();
  // Only the first purchase is delayed by two seconds, so the second tap at half a second falls
  // while it is pending. Exactly one payment of 38,500 may arrive.
  ann.command("server faults?api=pagePurchase&delay=2000&times=1");
  ann.command("page showStoreMessage");
  ann.tap("coinsStore.buyBtn");
  ann.command("wait 500");
  ann.command("tap-if coinsStore.buyBtn");
  ann.command("wait 5000");
  EXPECT_EQ(coinsOf(ann).wallet, 5000 + 38'500);
}

TEST_F(HostingPageFlow, WhatIsOpenFollowsThePagesSize) {
  struct Case {
    const char* open;
    const char* top;
    const char* close;
  };
  TestApp& ann = webPlayer();
  // The scale at which a text shows, or 0 when a part of it lies off the page.
  const auto scaleOf = [&ann](const char* text) {
    return ann.run([text] {
      const Ref<Stage> stage = &World::current().stage();
      for (const auto& field : Utils::findDisplayObjects<TextField>(stage)) {
        const Rect box = field->boundsIn(*stage);
        const Rect page{0, 0, stage->stageWidth(), stage->stageHeight()};
        // Joining the text's box to the page leaves the page unchanged only if the box lies wholly
        // within it.
        if (field->text() == text) return page.joined(box) == page ? field->toStage().a : 0;
      }
      return 0.0;
    });
  };
  for (const Case& each :
       {Case{"lobbyTopBar.slotBtn", "Daily bonus", "slot.closePopupBtn"},
        Case{"lobbyView.playWithFriendsBtn", "PLAY WITH A FRIEND", "friendsInvitePopup.closeBtn"},
        Case{"friendsList.topCardBtn", "Earners", "leaderboard.closeBtn"},
        Case{"lobbyTopBar.storeBtn", "Mascots", "store.closeBtn"}}) {
    SCOPED_TRACE(each.top);
    ann.command("resize 760 700");
    ann.tap(each.open);
    ann.command(std::string("until ") + each.close);
    EXPECT_GT(scaleOf(each.top), 0.5);
    ann.command("resize 1400 1050");
    const double full = scaleOf(each.top);
    EXPECT_GE(full, 1);
    ann.command("resize 1280 600");
    // The height shrinks from 1050 to 600, a factor of 0.57, yet the text has to keep more than
    // 0.6 of its scale.
    EXPECT_GT(scaleOf(each.top), 0.6 * full);
    ann.tap(each.close);
  }
}

TEST_F(HostingPageFlow, APopupThatPopsInFollowsThePagesSize) {
  TestApp& ann = webPlayer();
  const auto popup = ann.run([] { return make<LoginPopup>(); });
  ann.run([&] { AppPopups::instance()->msm()->showPopup(popup, {.tween = true}); });
  ann.command("wait 40");
  // The size changes 40 milliseconds into the animation. The popup must end at the scale that fits
  // the new page, not at the one the animation set out for.
  ann.command("resize 1280 600");
  ann.command("wait 500");
  EXPECT_EQ(popup->scaleX(), ann.run([&] { return popup->fittingScale(); }));
  // Below 1 the page really is too small for the popup's full size, so the comparison above means
  // something.
  EXPECT_LT(popup->scaleX(), 1);
}

TEST_F(HostingPageFlow, EscapeLeavesFullScreen) {
  TestApp& ann = webPlayer();
  ann.tap("lobbyView.fullScreenBtn");
  EXPECT_TRUE(ann.run([] { return World::current().stage().isFullScreen(); }));
  ann.command("key ESCAPE");
  EXPECT_FALSE(ann.run([] { return World::current().stage().isFullScreen(); }));
}

}  // namespace
}  // namespace bg

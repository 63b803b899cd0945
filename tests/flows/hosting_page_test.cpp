#include "app/screens/screens.h"
#include "app/shell.h"
#include "framework/errors/my_error_handler.h"
#include "room/client/room_logic.h"
#include "runtime/display/stage.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

class HostingPageFlow : public MatchFlowTest {
 protected:
  TestApp& webPlayer() {
    order("account", {{"wins", 3}, {"level", 3}});
    order("tips", {{"seen", "all"}});
    TestApp& app = startApp({.launch = {.edition = "web"}});
    app.until(isInLobby);
    return app;
  }
  void takeIntoMatch(const Players& players) {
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
  EXPECT_EQ(coinsOf(bob).wallet, 5000 + MIN_BET);

  ann.until(isInLobby);
  EXPECT_NE(ann.run([] { return MyErrorHandler::sendReport("after the reload"); }), -1);
  ann.expectReport("after the reload");
}

TEST_F(HostingPageFlow, AReloadWhileATipShowsReachesTheLobby) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.tap("location_1");
  ann.until([] { return sees("TutorialBubble"); });
  ann.command("server faults?api=getConfig&delay=500");
  ann.command("page-reload");
  ann.until(isInLobby);
}

TEST_F(HostingPageFlow, APurchaseIsPaidOnceHoweverOftenBuyIsTapped) {
  TestApp& ann = webPlayer();
  ann.command("server faults?api=pagePurchase&delay=2000&times=1");
  ann.command("page showStoreMessage");
  ann.tap("coinsStore.buyBtn");
  ann.command("wait 500");
  ann.command("tap-if coinsStore.buyBtn");
  ann.command("wait 5000");
  EXPECT_EQ(coinsOf(ann).wallet, 5000 + 38'500);
}

TEST_F(HostingPageFlow, WhatIsOpenCanBeClosedOnANarrowPage) {
  struct Case {
    const char* open;
    const char* close;
  };
  TestApp& ann = webPlayer();
  ann.command("resize 760 700");
  for (const Case& each : {Case{"lobbyView.playWithFriendsBtn", "friendsInvitePopup.closeBtn"},
                           Case{"friendsList.topCardBtn", "leaderboard.closeBtn"},
                           Case{"lobbyTopBar.storeBtn", "store.closeBtn"}}) {
    ann.tap(each.open);
    ann.tap(each.close);
  }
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

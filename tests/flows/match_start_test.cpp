/*
 * Two players search for a match, and the tests disturb the search, the room, the table or the
 * link at chosen moments. The small predicates tell how far one app has got and are evaluated
 * inside it through run or until. Most tests end with a match or a usable lobby, so that no failed
 * start blocks the next one. The last part crosses five steps of a start with three kinds of
 * trouble for one player and watches what becomes of the other.
 */
#include "app/screens/screens.h"
#include "app/shell.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"
#include "lobby/start/play_board.h"
#include "model/match/game.h"
#include "popups/game_screen.h"
#include "popups/popup_manager.h"
#include "room/client/invite.h"
#include "room/client/room_logic.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

bool isInMatch() {
  return GameScreen::current() && GameScreen::current()->isGameInProgress();
}
bool isInRoom() {
  return RoomLogic::SINGLETON()->isConnectedToRoom();
}
bool isEnteringGame() {
  return RoomLogic::SINGLETON()->isConnectingToGame();
}
bool isInGame() {
  return RoomLogic::SINGLETON()->isConnectedToGame();
}
bool hasTable() {
  return !RoomLogic::SINGLETON()->getTableList().empty();
}
bool isOnGameScreen() {
  return Screens::currentStateIs(Screens::GAME);
}
// Being in the lobby is not enough. The location has to be tappable too, so that the player can
// start again.
bool hasLobbyBack() {
  return isInLobby() && canTap("location_1");
}

class MatchStartTest : public MatchFlowTest {
 protected:
  // The opponent as this client has it, which the tests compare with the other app's own user id.
  static std::int32_t opponentOf(TestApp& app) {
    return app.run([] { return Game->opponent->id; });
  }
  void keepBotsAway() {
    for (TestApp* app : {&ann, &ben}) {
      // Puts the bot off to 26 seconds in both clients, so that the two have time to meet. It has
      // to be called before the search starts.
      app->run([] { StaticConfig->config->opponent.timer_delay = 26000; });
    }
  }
  static bool playsBot(TestApp& app) {
    return app.run([] { return isInMatch() && Screens::currentStateIs(Screens::SINGLE); });
  }

  // Both players are signed in when the fixture is built, Ann first, so each test body starts with
  // two apps in the lobby.
  TestApp& ann = regularInLobby();
  TestApp& ben = regularInLobby();
};

TEST_F(MatchStartTest, TwoSeekersMeet) {
  keepBotsAway();
  ann.tap("location_1");
  ann.see("Searching");
  EXPECT_FALSE(ann.sees("searchPopup.closeBtn"));
  ben.tap("location_1");
  ann.see("Guest 1002");
  ann.until(isInMatch);
  ben.until(isInMatch);
  EXPECT_EQ(opponentOf(ann), userIdOf(ben));
  EXPECT_EQ(opponentOf(ben), userIdOf(ann));
}

TEST_F(MatchStartTest, ABotStepsInAfterTheDelayAndTheTableIsClosed) {
  quietLink();
  ann.tap("location_1");
  ann.until(hasTable);
  // The table is checked 100 ms before the bot's delay is over and again 100 ms after it, so both
  // a bot that comes early and a table left open would show.
  clock().wind(ann.run([] { return StaticConfig->config->opponent.timer_delay; }) - 100);
  EXPECT_TRUE(ann.run(hasTable));
  clock().wind(200);
  EXPECT_FALSE(ann.run(hasTable));
  ann.until([] { return isEnteringGame() || isInGame(); }, 2500);
  // The inner run fetches the opponent's name from the game, and the outer call looks for it on
  // the screen.
  EXPECT_TRUE(ann.sees(ann.run([] { return Game->opponent->name(); })));
  ann.until(isInMatch);
  EXPECT_TRUE(playsBot(ann));
}

TEST_F(MatchStartTest, WhoSitsDownAndLeavesOverAndOverHoldsNobody) {
  ben.run([] { RoomLogic::SINGLETON()->doEnterRoom(Level::getLevel(1)->room); });
  ben.until(isInRoom);
  ann.tap("location_1");
  // Ben leaves his table and opens a new one in every second of the loop, so that Ann keeps
  // meeting a partner who is gone at once.
  const auto leaveAndSitDown = [] {
    const Ref<RoomLogic> room = RoomLogic::SINGLETON();
    room->leaveAllTables();
    room->doOpenTable({.autoMatch = TableInfo::RANDOM}, {}, 2, true, true);
  };
  // The loop stops as soon as Ann has her bot and gives her 60 seconds at most. If each new
  // partner restarted her wait, she would never get there.
  for (int seconds = 0; seconds < 60 && !playsBot(ann); ++seconds) {
    ben.run(leaveAndSitDown);
    clock().wind(1000);
  }
  EXPECT_TRUE(playsBot(ann));
}

TEST_F(MatchStartTest, AnOpponentWhoConnectsAfterNineSecondsIsKept) {
  keepBotsAway();
  ben.tap("location_1");
  ben.until(hasTable);
  ann.tap("location_1");
  ann.until(isInRoom);
  // Ben's link becomes slow after Ann has entered the room where his table stands, so the delay
  // hits the moment at which they connect to the game.
  network().slowDown(ben.world(), 9000);
  ann.until(isInGame);
  network().slowDown(ben.world(), 0);
  ann.until(isOnGameScreen, 12500);
  // Ben's table was the first to be opened. Its id shows that Ann stayed with him and did not move
  // on to another table.
  EXPECT_EQ(ann.run([] { return Game->table->id; }), 1);
}

TEST_F(MatchStartTest, AnInvitorWaitsWithoutABotUntilTheSearchIsClosed) {
  Ref<PopupManager> popups;
  ann.run([&] {
    // The popup manager is made inside the app but held by the test, which needs it for the check
    // after the search is closed. For the same reason it is released through run at the end.
    popups = make<PopupManager>(Screens::getState());
    Invite->start(false, "ours", "77", "");
    Level::locations->currentLevel = Level::getInviteLevel();
    PlayBoard::getInstance()->play(Level::getInviteLevel(), popups, {.matchString = "ours"});
  });
  clock().wind(40000);
  ann.see("Waiting...");
  ann.tap("searchPopup.closeBtn");
  ann.until([&] { return !popups->isShowing() && !isInRoom(); });
  ann.run([&] { popups = nullptr; });
}

TEST_F(MatchStartTest, AnUnansweredBotRequestGivesTheLobbyBack) {
  ann.command("server faults?api=getOpponent&delay=16000&times=1");
  ann.tap("location_1");
  // The answer takes 16 seconds, and after 20 the player has been told of the failure. The order
  // holds for one request, so the second search gets its bot.
  clock().wind(20000);
  ann.tap("Ok");
  EXPECT_TRUE(ann.run(hasLobbyBack));
  ann.tap("location_1");
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, ARoomThatNeverAnswersGivesTheLobbyBack) {
  // The silence stays until the bare order lifts it, so two different waits run out: first for
  // entering the room, then for leaving it.
  ann.command("server faults?silent=1");
  ann.tap("location_1");
  ann.see("Connecting to Room...");
  clock().wind(15500);
  EXPECT_FALSE(ann.sees("Connecting to Room..."));
  ann.tap("Ok");
  ann.tap("location_1");  // now the leave is not confirmed
  ann.see("Please wait");
  clock().wind(18000);
  ann.tap("Ok");
  EXPECT_TRUE(ann.run(hasLobbyBack));
  ann.command("server faults");
  ann.tap("location_1");
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, AStartThatThePlayerClosesIsNoFailure) {
  ann.command("server faults?api=getRoom&fail=silence&times=1");
  ann.tap("location_1");
  clock().wind(15'500);
  ann.tap("close_btn");
  // The player has closed the search herself. Winding on gives the unanswered request time to run
  // out, and it must not bring up a message that covers the lobby.
  clock().wind(16'000);
  EXPECT_TRUE(ann.run(hasLobbyBack));
}

TEST_F(MatchStartTest, ASearchThatFailsAfterAMatchIsToldInTheLobby) {
  ann.tap("location_1");
  waitForMatch(ann);
  // Losing on purpose is the short way to the end of a match, and the reports have to settle
  // before the fault is ordered for the next search.
  ann.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
  settle();
  ann.command("server faults?api=getCoins&fail=silence&times=1");
  ann.tap("endGamePopup.playAgainBtn");
  ann.until(isInLobby, 20'000);
  ann.tap("Ok");
  EXPECT_TRUE(ann.run(hasLobbyBack));
}

TEST_F(MatchStartTest, ALinkThatBreaksAsTheRoomIsEnteredBarsNoLaterMatch) {
  ann.tap("location_1");
  waitForMatch(ann);
  ann.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
  settle();
  ann.tap("endGamePopup.closeBtn");
  ann.until(hasLobbyBack);
  ann.command("server faults?api=getOpponent&delay=10000&times=1");
  ann.tap("location_1");
  clock().wind(8000);
  // At 8 seconds the answer, delayed by 10, is still on its way, so the outage cuts the request
  // off.
  ann.command("network off");  // the request fails, so that she looks for a person
  clock().wind(9000);
  ann.command("network on");
  clock().wind(30'000);
  ann.command("tap-if location_1");  // unless the search has gone on
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, ALinkLostForGoodIsToldUntilTheAppIsReloaded) {
  ann.tap("location_1");
  ann.see("SearchPopup");
  ann.until([] { return RoomLogic::SINGLETON()->isConnectedToRoom(); });
  // Cuts the present connections and refuses new ones, so that no attempt to reconnect can succeed
  // until the order is lifted.
  ann.command("server faults?drop=1&refuse=1");
  clock().wind(50'000);
  ann.expectReport("Java Server is not available");
  ann.command("server faults");
  clock().wind(60'000);  // the search fails, and builds a new lobby
  ann.tap("Reload");
  ann.until(hasLobbyBack);
  ann.tap("location_1");
  ann.until(isInMatch);
  EXPECT_FALSE(ann.sees("Reload"));
}

TEST_F(MatchStartTest, AMatchThatIsLeftEndsAlthoughAnOldSessionOfThePlayerIsStillThere) {
  keepBotsAway();
  ann.tap("location_1");
  ben.tap("location_1");
  ann.until(isInGame);
  // The reset does not say goodbye to the game, so the server still has her old session when she
  // searches again.
  ann.run([] { Shell::instance()->resetApp(); });
  ann.until(hasLobbyBack);
  ann.tap("location_1");
  ann.until(isInMatch);
  // With the bots kept away, meeting Ben again proves that the old session did not hold him.
  EXPECT_EQ(opponentOf(ann), userIdOf(ben));
  // An error without a reload offers a way back to the lobby, which is the second way of leaving a
  // match tried here.
  ann.run([] { MyErrorHandler::throwError("Something broke", /*needReload=*/false); });
  ann.expectReport("Something broke");
  ann.tap("Back");
  ann.until(hasLobbyBack);
  ann.tap("location_1");
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, APlayerWhoComesBackTooLateMeetsNobodyWhoHasGivenUp) {
  keepBotsAway();
  ann.tap("location_1");
  ben.tap("location_1");
  ann.until(isInGame);
  ann.run([] { Shell::instance()->resetApp(); });
  // Long enough for Ben's client to give her up. He must not be matched with her when she returns.
  clock().wind(20'000);
  ben.see("Opponent has left the match");
  ann.tap("location_1");
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, TheFirstToComeBackAfterBothHaveLostTheirLinksFindsAnotherMatch) {
  quietLink();
  keepBotsAway();
  ann.tap("location_1");
  ben.tap("location_1");
  ann.until(isInGame);
  // Connections are cut, but new ones are not refused, so a reload is enough to get back. Ben does
  // not reload, and Ann must not be left waiting for him.
  ann.command("server faults?drop=1");
  for (TestApp* app : {&ann, &ben}) app->expectReport("Java Server is not available");
  ann.tap("Reload");
  ann.until(hasLobbyBack);
  ann.tap("location_1");
  ann.until(isInMatch);
}

TEST_F(MatchStartTest, AResetEndsTheSearch) {
  ann.tap("location_1");
  // The reset strikes when she is already in the game but the match has not begun. After 20 more
  // seconds no leftover of the start may have pulled her out of the lobby.
  ann.until(isInGame);
  ann.run([] { Shell::instance()->resetApp(); });
  clock().wind(20000);
  EXPECT_TRUE(ann.run(hasLobbyBack));
}

// One of two players has trouble on the way.

enum class Trouble { IsSlow, Leaves, LosesLink };

// A moment in the start of a match at which Ben gets into trouble.
struct Step {
  const char* name;
  // If true, Ben searches first and Ann comes after the trouble has struck. If false, Ann already
  // has a table when Ben begins.
  bool bensTableIsFirst;
  bool (*isReached)();       ///< by Ben
  // Time to let pass after the step is reached, which moves the trouble further into it. "Is in
  // the game" uses a second, and the other steps none.
  std::int64_t andThen = 0;  ///< milliseconds
};
constexpr Step STEPS[] = {
    {"waits alone", true, hasTable},
    {"enters the room", false, isInRoom},
    {"enters the game", false, isEnteringGame},
    {"is in the game", false, isInGame, 1000},
    {"opens the game screen", false, isOnGameScreen},
};

class TroubledStartTest : public MatchStartTest,
                          public testing::WithParamInterface<std::tuple<Step, Trouble>> {
 protected:
  void strikeBen(Trouble trouble) {
    // A slow player stays alive, so this case returns before the kill that the other two share.
    if (trouble == Trouble::IsSlow) return network().slowDown(ben.world(), 6000);
    // Without a network, the server does not even see the connection close.
    if (trouble == Trouble::LosesLink) ben.run([] { World::current().network().setOnline(false); });
    kill(ben);
  }

  static void expectAMatchOrTheLobby(TestApp& app) {
    const char* const wayOut = "opponentLeftPopup.closeBtn";
    // Three ends are accepted: a match, a free lobby, or the popup about the lost opponent, which
    // must then lead to the lobby.
    app.until([&] { return isInMatch() || hasLobbyBack() || canTap(wayOut); }, 60000);
    if (!app.canTap(wayOut)) return;
    app.tap(wayOut);
    app.until(hasLobbyBack);
  }
};

TEST_P(TroubledStartTest, TheOtherGetsAMatchOrTheLobbyBack) {
  const auto& [step, trouble] = GetParam();
  SCOPED_TRACE(step.name);
  // Replies take a little time, so that the short steps in between can be observed at all.
  network().setConditions({.shortest = 20, .longest = 40});
  if (!step.bensTableIsFirst) {
    ann.tap("location_1");
    // Ann must be sitting at her table before Ben taps, or he could open the first one himself.
    ann.until(hasTable);
  }
  ben.tap("location_1");
  ben.until(step.isReached);
  clock().wind(step.andThen);
  strikeBen(trouble);
  if (step.bensTableIsFirst) ann.tap("location_1");
  expectAMatchOrTheLobby(ann);
  // Only a slow Ben is still running. In the other cases his app was killed and cannot be asked.
  if (trouble == Trouble::IsSlow) expectAMatchOrTheLobby(ben);
}

// Five steps times three kinds of trouble give 15 tests.
INSTANTIATE_TEST_SUITE_P(EachStep, TroubledStartTest,
                         testing::Combine(testing::ValuesIn(STEPS),
                                          testing::Values(Trouble::IsSlow, Trouble::Leaves,

                                                          Trouble::LosesLink)));

}  // namespace
}  // namespace bg

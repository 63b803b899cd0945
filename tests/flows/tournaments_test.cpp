/*
 * Plays cups from the tournament lobby to the prize, the loss or the refund, while links, hub,
 * server or opponents fail. The usual path is playerInTournamentLobby, join, reachMatch, then
 * beatBot or resign, and leaveBy through the popup of the outcome. Most tests end with gainOf,
 * which sums the server's ledger, so a fee charged twice or a refund that is missing shows as a
 * wrong total. Server faults are set by command and cleared before the part that has to succeed.
 */
#include "app/screens/screens.h"
#include "config/static_config.h"
#include "lobby/start/quick_play.h"
#include "match/controller/bg_game.h"
#include "match/screen/features/game_features.h"
#include "model/match/game_event.h"
#include "model/player/my_wallet.h"
#include "protocol/game_api.h"
#include "room/client/room_logic.h"
#include "runtime/network/network.h"
#include "runtime/sound/sound.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/long_runs.h"
#include "tests/support/temp_folder.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/hub/signalr_service.h"

namespace bg {
namespace {

constexpr const char* CUP_OF_4 = "Harbour Cup";
constexpr const char* CUP_OF_8 = "Royal Masters";
// The fees and the prize serve as expected sums: a player who wins the cup of four ends with 3600
// - 1000 = 2600.
constexpr std::int32_t FEE_OF_4 = 1000;
constexpr std::int32_t PRIZE_OF_4 = 3600;
constexpr std::int32_t FEE_OF_8 = 10000;

constexpr const char* CLOSE = "tournament.closeButton";
constexpr const char* COLLECT = "tournamentWonPopup.collect_btn";
constexpr const char* PLAY_AGAIN = "TournamentLostPopup.playAgainBtn";
constexpr const char* LEAVE = "TournamentLeavePopup.leaveBtn";
// In milliseconds, 200 s: more than the default of until, since a bracket may first wait for
// players or for another match.
constexpr std::int64_t LONG_WAIT = 200'000;

Ref<TournamentsController> controller() {
  return Inject<TournamentsController>();
}

// Counts for the current world, so it has to be passed to an app's run.
std::size_t soundsPlaying() {
  return World::current().sound().playing().size();
}

class TournamentsTest : public MatchFlowTest {
 protected:
  using MatchFlowTest::MatchFlowTest;

  TestApp& playerInTournamentLobby(std::int32_t coins = 20000,
                                   const std::filesystem::path& files = {}) {
    TestApp& app = startApp({.launch = {.edition = "web"}, .files = files});
    reach(app, Screens::LOBBY);
    app.command("server account?level=9&wins=3&coins=" + std::to_string(coins));
    app.command("server tournaments?botMatch=10");
    // The level, wins and coins were changed on the server behind the app's back. Ending the
    // session makes the app sign in again and fetch them, which the wait for level 9 confirms.
    app.command("server expire");
    app.until([] { return StaticConfig->my_user->xp_level() == 9; });
    // The new level may be known before the renewed start is over, and the tournament page is
    // opened from the lobby.
    reach(app, Screens::LOBBY);
    app.command("page onTournamentEnter");
    reach(app, Screens::TOURNAMENT_LOBBY);
    return app;
  }
  // Both join before the first app is killed, so the bracket pairs the player with someone who
  // will not come.
  TestApp& playerWhoseOpponentIsGone() {
    TestApp& absent = playerInTournamentLobby();
    TestApp& app = playerInTournamentLobby();
    join(absent, CUP_OF_4);
    join(app, CUP_OF_4);
    kill(absent);
    app.until([] { return controller()->isInTournamentMatch(); });
    return app;
  }
  static void reach(TestApp& app, const char* screen) {
    app.until([screen] { return Screens::currentStateIs(screen); }, LONG_WAIT);
  }
  static void join(TestApp& app, const char* cup) {
    app.tap(cup);
    app.until([] { return controller()->tournamentIsRunning(); });
  }
  static void reachMatch(TestApp& app) {
    // The game's own flag is awaited, not the screen, since the screen can show before play
    // begins. Callers that cannot spare the 3 s after it wait for the flag themselves.
    app.until([] { return BGGame::INSTANCE()->isGameInProgress; }, LONG_WAIT);
    app.command("wait 3000");
  }
  /// Two people who meet in a cup, a moment before their match.
  std::vector<TestApp*> pairAboutToPlay() {
    quietLink();
    const std::vector<TestApp*> players{&playerInTournamentLobby(), &playerInTournamentLobby()};
    for (TestApp* player : players) join(*player, CUP_OF_4);
    // A player has to be in the room here. Tests that cut links or kill an app right afterwards
    // rely on the meeting being under way.
    for (TestApp* player : players) {
      player->until([] { return RoomLogic::SINGLETON()->isConnectedToRoom(); });
    }
    clock().wind(1000);
    return players;
  }
  /// For longer than a player waits for the opponent.
  void loseLinks(const std::vector<TestApp*>& players) {
    // The first pass cuts each link before any time passes, so neither player is ahead. Then 16 s
    // go by, and the second pass restores the links.
    for (const bool isOnline : {false, true}) {
      for (TestApp* player : players) {
        player->run([=] { World::current().network().setOnline(isOnline); });
      }
      if (!isOnline) clock().wind(16'000);
    }
  }
  /// As when the bot's match time has run out.
  static void beatBot(TestApp& app) {
    // Waits for the match first, so two calls in a row play two rounds.
    reachMatch(app);
    app.run([] { BGGame::INSTANCE()->doStore("botLose", "matchTimeout"); });
    reach(app, Screens::TOURNAMENT_TREE);
  }
  static void resign(TestApp& app) {
    app.tap("gameView.resignBtn");
    // The first tap opens a popup, and this one confirms it.
    app.tap(LEAVE);
    reach(app, Screens::TOURNAMENT_TREE);
  }
  /// Taps a button that may take minutes to show, and leads back to the tournament lobby.
  void leaveBy(TestApp& app, const char* button) {
    // tap would give up after 10 s, so the button is awaited here. A failed ASSERT leaves this
    // helper but not the calling test, and prints the app's tree.
    ASSERT_TRUE(clock().windUntil([&] { return app.canTap(button); }, LONG_WAIT))
        << app.command("tree");
    app.command("wait 300");  // its popup has popped in
    app.tap(button);
    reach(app, Screens::TOURNAMENT_LOBBY);
    app.command("wait 2000");
  }
  /// Without the popup that asks first.
  static void leaveAtOnce(TestApp& app) {
    // The event goes straight to the app's code, so the leave can fall into moments in which no
    // button could be tapped.
    app.run([] { TournamentEvent::raise(TournamentEvent::LEAVE); });
  }
  /// The cheat's game answers one message of their match unlike the other's.
  void answerOtherwise(TestApp& cheat, TestApp& victim) {
    for (TestApp* player : {&cheat, &victim}) reachMatch(*player);
    cheat.run([] {
      const API_DoFinishedCallback none{"", INT32_MAX};
      // Goes out on the room's channel without a move in the cheat's game, so the two players no
      // longer have the same messages behind them.
      RoomLogic::SINGLETON()->chatChannel()->send(API_Transaction{none, List<Record>::make()});
    });
    // It may be either player's move, so whoever is to act carries the match on to the point where
    // the difference shows.
    nextToAct({cheat, victim})->command("turn");
    // The popup that tells of a lost match would stay longer.
    victim.until([] { return !Screens::currentStateIs(Screens::GAME); }, 4000);
  }
  void onlySitDown(TestApp& cheat) {
    cheat.until([] {
      return controller()->isInTournamentMatch() && RoomLogic::SINGLETON()->isConnectedToRoom();
    });
    // The link is slowed by 500 and the reset comes after 100, while messages of the cheat are
    // still on their way.
    network().slowDown(cheat.world(), 500);
    clock().wind(100);
    cheat.run([] { QuickPlay::iOS_Reset(); });
    network().slowDown(cheat.world(), 0);
  }
  void resignUnnamed(TestApp& cheat, TestApp& victim) {
    cheat.until([] { return controller()->isInTournamentMatch(); });
    // Brings the cheat into the game by a local event, ahead of the usual announcement.
    cheat.run([] { Inject<EventDispatcher>()->dispatch(GameEvent(GameEvent::GOT_NEW_MATCH)); });
    cheat.until([] { return Screens::currentStateIs(Screens::GAME); });
    // The victim's slow link keeps its messages back, so that the resignation is made before they
    // arrive. The 3 s at the end let them through before the link is quick again.
    network().slowDown(victim.world(), 1000);
    cheat.until([] { return BGGame::INSTANCE()->isGameInProgress; });
    cheat.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
    clock().wind(3000);
    network().slowDown(victim.world(), 0);
  }
  /// The hub decides against the player, whose match has begun too late.
  void giveMatchAway(TestApp& app) {
    const std::int32_t id = userIdOf(app);
    // Read in the app's world beforehand, because the code given to onServer runs on the server's
    // side.
    const Text match = app.run([] { return controller()->currentMatch()->matchString; });
    onServer([&](local::Backend& server) {
      server.hub->matchEnded(
          {.players = {id}, .winnerId = local::BOT, .loserId = id, .matchString = match});
    });
  }
  /// What fees, refunds and prizes have brought a player.
  std::int32_t gainOf(TestApp& app) { return gainOf(userIdOf(app)); }
  // Works by id, so it can also be asked after the app is gone. A fee and its refund add up to 0,
  // a fee of 1000 and a prize of 3600 to 2600.
  std::int32_t gainOf(std::int32_t id) {
    return onServer([id](local::Backend& server) {
      return server.accounts->database()
          .value("SELECT SUM(amount) FROM ledger WHERE account = ? AND reason LIKE 'tournament%'",
                 {id})
          .as<std::int32_t>();
    });
  }
};

TEST_F(TournamentsTest, WinsABracketOfFourAndCollectsThePrize) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  ann.see("Awaiting players");
  reachMatch(ann);
  ann.command("turn");
  ann.see("Match Timer");
  // A bracket of four takes two wins: this one leads to the final, the next to the prize.
  beatBot(ann);
  ann.see("You Won!");
  beatBot(ann);
  ann.see("3,600");
  leaveBy(ann, COLLECT);
  // 20000 - 1000 + 3600 = 22600, read from the wallet instead of the ledger.
  EXPECT_EQ(coinsOf(ann).wallet, 20000 - FEE_OF_4 + PRIZE_OF_4);
}

TEST_F(TournamentsTest, LosesABracketOfEightByLeavingAMatchAndJoinsAgain) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_8);
  beatBot(ann);
  reachMatch(ann);
  resign(ann);
  leaveBy(ann, PLAY_AGAIN);
  // The second match is lost, so the fee of 10000 stays paid. The other 10000 coins cover the next
  // cup, after which the sum is -11000.
  EXPECT_EQ(gainOf(ann), -FEE_OF_8);

  join(ann, CUP_OF_4);
  EXPECT_EQ(gainOf(ann), -FEE_OF_8 - FEE_OF_4);
}

TEST_F(TournamentsTest, APlayerWhoseMatchClockRunsOutLosesToTheBot) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?timer=12");
  join(ann, CUP_OF_4);
  reachMatch(ann);
  const std::int64_t start = clock().now();
  ann.until([&] { return ann.sees("tournamentEndGamePopup.closeBtn"); }, LONG_WAIT);
  // The player never moves, so the move clock would end the match too, but later. An end within 30
  // s must come from the match clock.
  EXPECT_LT(clock().now() - start, 30'000) << "the move clock has ended the match";
  leaveBy(ann, PLAY_AGAIN);
  EXPECT_EQ(gainOf(ann), -FEE_OF_4);
}

TEST_F(TournamentsTest, ABotWhoseMatchClockRunsOutLoses) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?timer=1");
  join(ann, CUP_OF_4);
  // reachMatch would wait 3 s more, which is too long for so short a match clock.
  ann.until([] { return BGGame::INSTANCE()->isGameInProgress; }, LONG_WAIT);
  ann.command("turn");
  reach(ann, Screens::TOURNAMENT_TREE);
  ann.see("You Won!");
}

TEST_F(TournamentsTest, LeavingBeforeTheStartEndsTheSearchSoundAndPaysTheFeeBack) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  ann.command("wait 3000");
  // The one sound is that of the search. It has to be gone after leaving, not merely when a match
  // begins.
  EXPECT_EQ(ann.run(soundsPlaying), 1u);
  ann.tap(CLOSE);
  leaveBy(ann, LEAVE);
  EXPECT_EQ(ann.run(soundsPlaying), 0u);
  // A minute is time enough for a match to begin if the search had gone on.
  ann.command("wait 60000");
  EXPECT_TRUE(ann.canTap(CUP_OF_4));
  EXPECT_EQ(gainOf(ann), 0);
}

TEST_F(TournamentsTest, LeavingWhileTheHubReconnectsPaysTheFeeBackUnlessThePlayerJoinsAgain) {
  for (const bool joinsAgain : {false, true}) {
    TestApp& ann = playerInTournamentLobby();
    join(ann, CUP_OF_4);
    ann.command("server faults?hub=empty&times=1");
    ann.tap(CLOSE);
    leaveBy(ann, LEAVE);
    if (joinsAgain) join(ann, CUP_OF_4);
    ann.command("wait 40000");  // the match that an idle player loses lasts longer
    // Joining again must leave exactly one fee paid: the first comes back and the second stays.
    EXPECT_EQ(gainOf(ann), joinsAgain ? -FEE_OF_4 : 0);
    EXPECT_EQ(ann.run([] { return controller()->isInTournamentMatch(); }), joinsAgain);
    kill(ann);
  }
}

TEST_F(TournamentsTest, CannotBeEnteredWhileAnotherMatchIsBeingStarted) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.tap("location_1");
  // The tap before this has begun an ordinary match, so the request to enter has to be ignored and
  // that match has to start.
  ann.command("page onTournamentEnter");
  EXPECT_TRUE(ann.run([] { return Screens::currentStateIs(Screens::LOBBY); }));
  reachMatch(ann);
}

TEST_F(TournamentsTest, TwoPlayersMeetAndPlayTheirMatchToItsEnd) {
  TestApp& ann = playerInTournamentLobby();
  TestApp& bob = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  join(bob, CUP_OF_4);
  reachMatch(ann);
  playToTheEnd({ann, bob});
  reach(ann, Screens::TOURNAMENT_TREE);
  reach(bob, Screens::TOURNAMENT_TREE);
  // Either player may win, so the loser is found by the button that a lost cup shows.
  const bool hasAnnLost = ann.sees(PLAY_AGAIN);
  TestApp& winner = hasAnnLost ? bob : ann;
  TestApp& loser = hasAnnLost ? ann : bob;

  leaveBy(loser, PLAY_AGAIN);
  beatBot(winner);
  leaveBy(winner, COLLECT);
  EXPECT_EQ(gainOf(winner), PRIZE_OF_4 - FEE_OF_4);
  EXPECT_EQ(gainOf(loser), -FEE_OF_4);
}

TEST_F(TournamentsTest, WhoLeavesAMatchAndIsBackInTimePlaysItAnew) {
  // Seconds away, one entry for each time the player leaves: {20, 10} leaves twice, for 30 s in
  // all.
  const std::vector<std::int32_t> secondsAway[] = {{10}, {27}, {20, 10}};
  for (const auto& absences : secondsAway) {
    SCOPED_TRACE(testing::PrintToString(absences));
    // The stored files make the restarted app the same player, who can then return to the running
    // cup.
    const TempFolder device;
    TestApp* ann = &playerInTournamentLobby(20000, device.path);
    join(*ann, CUP_OF_4);
    for (const std::int32_t seconds : absences) {
      reachMatch(*ann);
      kill(*ann);
      clock().wind(seconds * 1000);
      ann = &startApp({.launch = {.edition = "web"}, .files = device.path});
      reach(*ann, Screens::LOBBY);
      ann->command("page onTournamentEnter");
      // Tapping the cup again must lead back into the same tournament. The final sum of 2600 has
      // room for a single fee.
      join(*ann, CUP_OF_4);
    }
    reachMatch(*ann);
    // Playing on for 50 s shows that no timer left from the absence takes the match away later.
    const std::int64_t start = clock().now();
    while (clock().now() < start + 50'000) ann->command("turn");
    beatBot(*ann);
    beatBot(*ann);
    leaveBy(*ann, COLLECT);
    EXPECT_EQ(gainOf(*ann), PRIZE_OF_4 - FEE_OF_4);
    kill(*ann);
  }
}

TEST_F(TournamentsTest, AMatchGoesToThePlayerWhoCame) {
  TestApp& bob = playerWhoseOpponentIsGone();
  EXPECT_FALSE(bob.canTap(CLOSE));
  // One bot match is enough: the first round falls to Bob because nobody came.
  beatBot(bob);
  leaveBy(bob, COLLECT);
  EXPECT_EQ(gainOf(bob), PRIZE_OF_4 - FEE_OF_4);
}

TEST_F(TournamentsTest, AMatchIsWonByWhoStaysAndPlayedAfterBothLinksWereLost) {
  for (const char* lost : {"first", "second", "both links"}) {
    SCOPED_TRACE(lost);
    std::vector<TestApp*> players = pairAboutToPlay();
    if (lost == Text("both links")) {
      loseLinks(players);
    } else {
      const auto gone = players.begin() + (lost == Text("second") ? 1 : 0);
      // The app is killed before the erase, which would leave the iterator invalid.
      kill(**gone);
      players.erase(gone);
      clock().wind(10'000);
    }
    for (TestApp* player : players) player->tap("Go back");
    // The player who stayed has won the first round and needs one more win. When both links were
    // lost nobody has won, and the match has to be played.
    if (players.size() == 1) {
      beatBot(*players[0]);
      leaveBy(*players[0], COLLECT);
    } else {
      reachMatch(*players[0]);
    }
    for (TestApp* player : players) kill(*player);
  }
}

TEST_F(TournamentsTest, AMatchThatOneOfTwoSeeksIsWonByThatOne) {
  for (const std::size_t seeker : {0, 1}) {
    SCOPED_TRACE(seeker);
    const std::vector<TestApp*> players = pairAboutToPlay();
    loseLinks(players);
    // Both players were away equally long, so what decides is that one of them asks to go back.
    players[seeker]->tap("Go back");
    beatBot(*players[seeker]);
    leaveBy(*players[seeker], COLLECT);
    for (TestApp* player : players) kill(*player);
  }
}

TEST_F(TournamentsTest, CanLeaveASearchOnceTheHubIsLost) {
  TestApp& bob = playerWhoseOpponentIsGone();
  bob.command("server faults?hub=disconnect");
  bob.tap(CLOSE);
  leaveBy(bob, LEAVE);
  bob.command("server faults");
  // The hub can be reached again by now, and 20 s pass. The app must stay disconnected, because a
  // player who has left has no reason to seek it.
  bob.command("wait 20000");
  EXPECT_TRUE(bob.run([] { return Inject<SignalRService>()->isDisconnected(); }));
}

TEST_F(TournamentsTest, AHubThatIsLostDuringAMatchIsFoundAgainForTheNextOne) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  reachMatch(ann);
  // Lost once, in the middle of a match: its result and the next round both need the connection
  // back.
  ann.command("server faults?hub=disconnect&times=1");
  beatBot(ann);
  beatBot(ann);
  leaveBy(ann, COLLECT);
  EXPECT_EQ(gainOf(ann), PRIZE_OF_4 - FEE_OF_4);
}

TEST_F(TournamentsTest, AMatchStartsAfterFailuresAndGoesOn) {
  // The flag tells whether the failure leaves an error report that has to be accepted. A late
  // answer leaves none.
  const std::pair<const char*, bool> faults[] = {{"api=getCoins&fail=500&times=1", true},
                                                 {"api=getOpponent&fail=500&times=1", true},
                                                 {"api=getOpponent&fail=500&times=3", true},
                                                 {"api=getOpponent&delay=17000&times=1", false}};
  for (const auto& [fault, isReported] : faults) {
    SCOPED_TRACE(fault);
    TestApp& ann = playerInTournamentLobby();
    join(ann, CUP_OF_4);
    ann.command("server faults?" + Text(fault));
    reachMatch(ann);
    if (isReported) ann.expectReport("status=500");
    // Long enough for the answer held back for 17 s to arrive after a retry has started the match,
    // which must not be disturbed.
    ann.command("wait 15000");
    EXPECT_TRUE(ann.run([] { return BGGame::INSTANCE()->isGameInProgress; }));
    kill(ann);
  }
}

TEST_F(TournamentsTest, AMatchThatCannotStartFreesTheCloseButtonAndIsLost) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  ann.command("server faults?api=getOpponent&fail=silence");
  // The fault is set before this, so the match is assigned but its opponent is never told. The
  // wait of 20 s counts from the assignment.
  ann.until([] { return controller()->isInTournamentMatch(); });
  ann.command("wait 20000");
  EXPECT_TRUE(ann.canTap(CLOSE));
  leaveBy(ann, PLAY_AGAIN);
  ann.command("server faults");
  ann.command("wait 30000");
  EXPECT_TRUE(ann.canTap(CUP_OF_4)) << "nothing is searched for any more";
}

TEST_F(TournamentsTest, ALinkLostASecondAfterTheFirstConnectionComesBack) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  ann.until([] { return RoomLogic::SINGLETON()->isConnectedToRoom(); });
  ann.command("wait 1000");
  ann.command("server faults?drop=1");
  reachMatch(ann);
}

TEST_F(TournamentsTest, APlayerWhoseLinkIsLostForGoodIsToldBeforePayingAnotherFee) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  ann.until([] { return RoomLogic::SINGLETON()->isConnectedToRoom(); });
  // The link is cut and new connections are refused until the faults are cleared, so the app's
  // attempts over the next 50 s cannot succeed.
  ann.command("server faults?drop=1&refuse=1");
  ann.command("wait 50000");
  ann.expectReport("Java Server is not available");
  ann.command("server faults");
  leaveBy(ann, PLAY_AGAIN);
  // Although the faults are cleared, no cup may be entered before the reload: a fee would be paid
  // for a match without a link.
  EXPECT_FALSE(ann.canTap(CUP_OF_4));
  ann.tap("Reload");
  reach(ann, Screens::LOBBY);
  ann.command("page onTournamentEnter");
  join(ann, CUP_OF_4);
  reachMatch(ann);
}

TEST_F(TournamentsTest, ALinkLostBetweenTwoMatchesIsNotTold) {
  TestApp& ann = playerInTournamentLobby();
  // Puts the next match far enough off for the 50 s without a link to pass before it.
  ann.command("server tournaments?botMatch=100");
  join(ann, CUP_OF_4);
  beatBot(ann);
  ann.command("server faults?drop=1&refuse=1");
  ann.command("wait 50000");
  EXPECT_FALSE(ann.sees("Reload"));
  ann.command("server faults");
  reachMatch(ann);
}

TEST_F(TournamentsTest, ALeaveThatNeverArrivedDoesNotEndTheTournamentJoinedAgain) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?wait=100");
  join(ann, CUP_OF_4);
  // Set just before leaving, so the hub is gone when it should hear of the leave.
  ann.command("server faults?hub=disconnect&times=1");
  ann.tap(CLOSE);
  leaveBy(ann, LEAVE);
  join(ann, CUP_OF_4);
  ann.command("server faults?hub=reconnect&times=1");
  ann.command("wait 5000");
  // Two joins and one refund leave one fee. A sum of 0 would mean that the old leave had ended the
  // new tournament.
  EXPECT_EQ(gainOf(ann), -FEE_OF_4);
}

TEST_F(TournamentsTest, TheFeeComesBackWhateverTheHubMissesOfTheLeave) {
  struct Case {
    const char* fault;   ///< comes as soon as the bracket shows
    std::int32_t stays;  ///< in milliseconds
  };
  // The stay decides how far the app has come with its reconnecting when the player leaves: at 0
  // it has hardly noticed the loss, at 12000 it has had time for several attempts.
  const Case cases[] = {{"", 0},
                        {"?hub=empty&times=1", 0},
                        {"?hub=disconnect&times=1", 0},
                        {"?hub=disconnect&times=1", 2000},
                        {"?hub=disconnect&times=3", 2000},
                        {"?hub=disconnect&times=3", 12000}};
  for (const Case& each : cases) {
    SCOPED_TRACE(Text(each.fault) + " " + std::to_string(each.stays));
    TestApp& ann = playerInTournamentLobby();
    ann.command("server tournaments?wait=100");
    // Not join, because the fault has to come as soon as the bracket shows.
    ann.tap(CUP_OF_4);
    reach(ann, Screens::TOURNAMENT_TREE);
    ann.command("server faults" + Text(each.fault));
    ann.command("wait " + std::to_string(each.stays));
    leaveAtOnce(ann);
    ann.command("page onReturnMainLobby");
    ann.command("wait 40000");
    EXPECT_EQ(gainOf(ann), 0);
    // The ledger is the server's view and the balance the app's, and the refund has to reach both.
    EXPECT_EQ(ann.run([] { return MyWallet::instance()->currentBalance(); }), 20000);
    EXPECT_TRUE(ann.run([] { return Inject<SignalRService>()->isDisconnected(); }));
    kill(ann);
  }
}

TEST_F(TournamentsTest, AJoinThatWasNotAcknowledgedEntersNoSecondTournament) {
  TestApp& ann = playerInTournamentLobby();
  // The join gets no acknowledgement, so the app cannot tell whether it counted. A repeated one
  // must not cost a second fee.
  ann.command("server faults?hub=noack&times=1");
  join(ann, CUP_OF_4);
  reachMatch(ann);
  ann.command("server faults?hub=disconnect&times=1");
  ann.command("wait 8000");
  resign(ann);
  ann.see(PLAY_AGAIN);
  // The hub comes back while the lost match's result still shows, another moment at which the app
  // might enter again.
  ann.command("server faults?hub=reconnect&times=1");
  ann.command("wait 3000");
  leaveBy(ann, PLAY_AGAIN);
  EXPECT_EQ(gainOf(ann), -FEE_OF_4);
}

TEST_F(TournamentsTest, AServerThatEndsPaysTheFeesOfThoseInTheRunningBackOnce) {
  struct Case {
    const char* name;
    std::function<void(TestApp&)> play;  ///< before the player's window and the server end
    std::int32_t gain;
  };
  const auto winAMatch = [](TestApp& ann) {
    beatBot(ann);
    ann.see("You Won!");
  };
  // The last number is the gain once the server has ended: 0 while the cup was undecided for the
  // player or had been left before the start, -1000 after a loss or after leaving a match, 2600
  // after the prize.
  const Case cases[] = {
      {"waits for players", [](TestApp& ann) { ann.command("wait 2000"); }, 0},
      {"a match is about to start",
       [](TestApp& ann) { ann.until([] { return controller()->isInTournamentMatch(); }); }, 0},
      {"waits for the final", winAMatch, 0},
      {"has left before the start", [this](TestApp& ann) { leaveAtOnce(ann), settle(); }, 0},
      {"leaves a match by closing the window", reachMatch, -FEE_OF_4},
      {"has lost", [](TestApp& ann) { reachMatch(ann), resign(ann); }, -FEE_OF_4},
      {"has won", [&](TestApp& ann) { winAMatch(ann), beatBot(ann), ann.see("3,600"); },
       PRIZE_OF_4 - FEE_OF_4}};
  const TempFolder folder;
  // The same database file is opened each time, so the accounts and the ledger outlast the server.
  const auto restart = [&] { restartServer(folder.path / "accounts.db"); };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    restart();
    TestApp& ann = playerInTournamentLobby();
    join(ann, CUP_OF_4);
    each.play(ann);
    // Taken while the app still runs; the ledger is read after it is gone.
    const std::int32_t id = userIdOf(ann);
    kill(ann);
    settle();
    // The first restart has to pay back what is open. The second must find nothing left to pay, or
    // the gain would rise by another 1000.
    for (int time = 1; time <= 2; ++time) {
      restart();
      EXPECT_EQ(gainOf(id), each.gain) << "after restart " << time;
    }
  }
}

TEST_F(TournamentsTest, TheFeeComesBackWhenTheSessionEnds) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?wait=100");
  join(ann, CUP_OF_4);
  // Ends the session while the bracket still waits, so the player is out without having asked to
  // leave.
  ann.command("server expire");
  reach(ann, Screens::LOBBY);
  ann.command("wait 40000");
  EXPECT_EQ(gainOf(ann), 0);
}

TEST_F(TournamentsTest, AHubThatIsAwayForMinutesIsFoundForTheNextMatch) {
  TestApp& ann = playerInTournamentLobby();
  join(ann, CUP_OF_4);
  reachMatch(ann);
  ann.command("server faults?hub=disconnect");
  // Turns keep the match alive for two minutes without a hub, so its result is first due when the
  // hub is back.
  const std::int64_t start = clock().now();
  while (clock().now() < start + 120'000) ann.command("turn");
  ann.command("server faults");
  beatBot(ann);
  beatBot(ann);
  leaveBy(ann, COLLECT);
  EXPECT_EQ(gainOf(ann), PRIZE_OF_4 - FEE_OF_4);
}

TEST_F(TournamentsTest, AHubThatIsSilentWhenItIsSoughtIsFoundForTheNextMatch) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?wait=15");
  join(ann, CUP_OF_4);
  ann.command("server faults?hub=disconnect&times=1");
  ann.command("wait 2000");
  // The first loss has sent the app looking for the hub, and now an attempt gets no answer at all.
  // It must not wait on that attempt for good.
  ann.command("server faults?hub=silence&times=1");
  reachMatch(ann);
}

TEST_F(TournamentsTest, AJoinWithoutABracketLeadsBackToTheLobbyAndCostsNothing) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?wait=100");
  ann.command("server faults?hub=disconnect");
  ann.tap(CUP_OF_4);
  // The app shows the bracket's screen before the hub has confirmed anything, and has to turn back
  // when no bracket comes.
  reach(ann, Screens::TOURNAMENT_TREE);
  reach(ann, Screens::TOURNAMENT_LOBBY);
  ann.command("server faults");
  ann.command("wait 60000");
  ann.tap("Ok");
  EXPECT_TRUE(ann.canTap(CUP_OF_4));
  EXPECT_EQ(gainOf(ann), 0);
}

TEST_F(TournamentsTest, AMatchThatTheHubHasGivenAwayIsNotWon) {
  for (const char* hub : {"", "?hub=disconnect"}) {
    SCOPED_TRACE(hub);
    TestApp& ann = playerInTournamentLobby();
    join(ann, CUP_OF_4);
    reachMatch(ann);
    // In the second round of the loop the app cannot hear of the hub's decision, and learns of it
    // after it believes it has won.
    ann.command("server faults" + Text(hub));
    giveMatchAway(ann);
    beatBot(ann);
    ann.command("server faults");
    leaveBy(ann, PLAY_AGAIN);
    kill(ann);
  }
}

TEST_F(TournamentsTest, TheLobbyWorksAgainWhenTheWalletOrTheHubIsSilent) {
  TestApp& ann = playerInTournamentLobby();
  for (const char* fault : {"faults?api=getCoins&fail=silence", "faults?hub=silence"}) {
    ann.command("server " + Text(fault));
    ann.tap(CUP_OF_4);
    // At 14 s the cup has to be locked still, so that a second tap cannot start another join. Soon
    // after that the wait ends with a notice.
    ann.command("wait 14000");
    EXPECT_FALSE(ann.canTap(CUP_OF_4)) << fault;
    ann.command("wait 2000");
    ann.tap("Ok");
    EXPECT_TRUE(ann.canTap(CUP_OF_4)) << fault;
    ann.command("server faults");
  }
  EXPECT_EQ(gainOf(ann), 0);
}

TEST_F(TournamentsTest, AnUnknownNumberOfPlayersLeadsBackToTheLobby) {
  TestApp& ann = playerInTournamentLobby();
  // A number that is neither of the two bracket sizes played here, 4 and 8.
  ann.run([] { StaticConfig->config->tournamentLocations().first()->usersLimit = 6; });
  ann.tap(CUP_OF_4);
  ann.command("wait 6000");
  ann.tap("Ok");
  EXPECT_TRUE(ann.canTap(CUP_OF_4));
  EXPECT_EQ(gainOf(ann), 0);
}

TEST_F(TournamentsTest, OffersTheSmallestPackageThatCoversTheFee) {
  TestApp& ann = playerInTournamentLobby(FEE_OF_4 - 1);
  // With 999 coins a fee of 5999 leaves 5000 missing, which the small package just covers. One
  // coin more calls for the larger one. For 99999 the larger one is still offered, though 99000
  // are missing.
  const std::pair<std::int32_t, const char*> offerByFee[] = {
      {5999, "$1.99"}, {6000, "$4.99"}, {99999, "$4.99"}};
  for (const auto& each : offerByFee) {
    ann.run([&] { StaticConfig->config->tournamentLocations().first()->entryFee = each.first; });
    ann.tap(CUP_OF_4);
    ann.see(each.second);
    ann.tap("close_btn");
  }
  // The fee is still 99999 from the loop's last round, hence 99999 - 999 = 99,000 missing coins.
  // Without offers the popup names the sum instead of a price.
  ann.run([] { StaticConfig->config->tournamentLocations().first()->offers.edit().clear(); });
  ann.tap(CUP_OF_4);
  ann.see("You are missing 99,000 coins");
  ann.see("Get coins");
}

TEST_F(TournamentsTest, BuysTheOfferedPackageAndCanThenJoin) {
  TestApp& ann = playerInTournamentLobby(FEE_OF_4 - 1);
  ann.tap(CUP_OF_4);
  ann.see("$1.99");
  ann.command("wait 300");
  ann.tap("buy_btn");
  ann.tap("AWESOME!");
  // The 999 coins from before and the 5000 bought.
  ann.see("$5,999");
  ann.tap("close_btn");
  join(ann, CUP_OF_4);
}

TEST_F(TournamentsTest, WhoSpoilsAMatchDoesNotWinItAndTheOtherWinsItOrGetsTheFeeBack) {
  struct Trick {
    const char* name;
    std::function<void(TestApp& cheat, TestApp& victim)> play;
    bool isLost;  ///< otherwise the match is called off
  };
  // A trick without a third entry has isLost false: the match is called off and both fees come
  // back.
  const Trick tricks[] = {
      {"answers otherwise", [this](auto& cheat, auto& victim) { answerOtherwise(cheat, victim); }},
      {"sits down and never enters the game", [this](auto& cheat, auto&) { onlySitDown(cheat); }},
      {"resigns before it is told which match this is",
       [this](auto& cheat, auto& victim) { resignUnnamed(cheat, victim); }, true}};
  for (const Trick& trick : tricks) {
    SCOPED_TRACE(trick.name);
    quietLink();
    TestApp& victim = playerInTournamentLobby();
    TestApp& cheat = playerInTournamentLobby();
    for (TestApp* player : {&victim, &cheat}) join(*player, CUP_OF_4);
    trick.play(cheat, victim);
    if (trick.isLost) {
      // The first round was won by the cheat's resignation, so one bot match is left before the
      // prize.
      beatBot(victim);
      leaveBy(victim, COLLECT);
    } else {
      reach(victim, Screens::TOURNAMENT_LOBBY);
      victim.tap("Ok");
      // The app's own balance has to show the refund, beside the ledger's sum of 0.
      EXPECT_EQ(victim.run([] { return MyWallet::instance()->currentBalance(); }), 20000);
    }
    EXPECT_EQ(gainOf(victim), trick.isLost ? PRIZE_OF_4 - FEE_OF_4 : 0);
    EXPECT_EQ(gainOf(cheat), trick.isLost ? -FEE_OF_4 : 0);
    for (TestApp* player : {&victim, &cheat}) kill(*player);
    takeViolations();
  }
}

TEST_F(TournamentsTest, ABotGoesOnAfterAMatchThatWasCalledOff) {
  const std::vector<TestApp*> players{&playerInTournamentLobby(), &playerInTournamentLobby(),
                                      &playerInTournamentLobby()};
  for (TestApp* player : players) join(*player, CUP_OF_4);
  answerOtherwise(*players[0], *players[1]);
  // The third player has met a bot from the start. The called-off match sends nobody to the final,
  // so a bot has to fill that place too.
  for (int match = 1; match <= 2; ++match) beatBot(*players[2]);
  leaveBy(*players[2], COLLECT);
  EXPECT_EQ(gainOf(*players[2]), PRIZE_OF_4 - FEE_OF_4);
  takeViolations();
}

TEST_F(TournamentsTest, ACheatCannotOfferADoubleThatCostsTheMatchWhenItIsRejected) {
  const std::vector<TestApp*> players = pairAboutToPlay();
  for (TestApp* player : players) reachMatch(*player);
  TestApp& cheat = *nextToAct({*players[0], *players[1]});
  // nextToAct gives one of the two apps, and comparing addresses finds the other.
  TestApp& victim = &cheat == players[0] ? *players[1] : *players[0];
  // Stored directly in the cheat's game, past the button that would offer a double.
  cheat.run([] { BGGame::INSTANCE()->doStore("offerDouble", 2); });
  settle();
  EXPECT_FALSE(victim.sees("doublePopup.rejectBtn"));
  // The turn has to pass to the victim as usual, which shows that the offer has not brought the
  // two games apart.
  cheat.command("turn");
  EXPECT_EQ(nextToAct({cheat, victim}), &victim);
}

/// Plays without clocks.
class EndlessMatches final : public GameTournament {
 public:
  bool tournamentIsRunning() const override { return real_->tournamentIsRunning(); }
  Ref<TournamentLocation> currentTournamentLocation() const override {
    return real_->currentTournamentLocation();
  }
  std::optional<Match> currentMatch() const override {
    std::optional<Match> match = real_->currentMatch();
    // The whole match is replaced, so its other fields fall back to their defaults and just the
    // very long move time is set.
    if (match) *match = {.secondsPerMove = 1'000'000};
    return match;
  }

 private:
  // Initialized while the new object is made, before it takes the place of the one it forwards to.
  // It has to be made in the app's world, whose features it reads.
  const Ref<GameTournament> real_ = GameFeatures->tournament;
};

TEST_F(TournamentsTest, AMatchWithoutClocksDoesNotKeepTheNextRoundWaitingForGood) {
  const std::vector<TestApp*> players{&playerInTournamentLobby(), &playerInTournamentLobby(),
                                      &playerInTournamentLobby()};
  players[0]->command("server tournaments?timer=30");
  // Done before joining, so the third player's app sets no limit to its match with the bot. The
  // server's timer of 30 has to end it.
  players[2]->run([] { GameFeatures->tournament = make<EndlessMatches>(); });
  for (TestApp* player : players) join(*player, CUP_OF_4);
  reachMatch(*players[1]);
  resign(*players[1]);
  // The final, which can begin once the third player's match is over. That player never plays and
  // has to lose the fee.
  beatBot(*players[0]);
  leaveBy(*players[0], COLLECT);
  EXPECT_EQ(gainOf(*players[2]), -FEE_OF_4);
}

class FaultyHubTest : public testing::WithParamInterface<int>, public TournamentsTest {
 protected:
  // The parameter seeds the fixture, so each instance meets another run of hub faults.
  FaultyHubTest() : TournamentsTest(static_cast<std::uint64_t>(GetParam())) {}
};

TEST_P(FaultyHubTest, NoResultIsLostOrCountedTwice) {
  TestApp& ann = playerInTournamentLobby();
  TestApp& bob = playerInTournamentLobby();
  ann.command("server tournaments?wait=30");
  ann.command("server faults?hub=random");
  join(ann, CUP_OF_4);
  join(bob, CUP_OF_4);
  reachMatch(ann);
  resign(bob);
  reach(ann, Screens::TOURNAMENT_TREE);
  leaveBy(bob, PLAY_AGAIN);
  // Bob's resignation was the first win, so this is the final. A result counted twice or lost on
  // the way would upset one of the two sums.
  beatBot(ann);
  leaveBy(ann, COLLECT);
  EXPECT_EQ(gainOf(ann), PRIZE_OF_4 - FEE_OF_4);
  EXPECT_EQ(gainOf(bob), -FEE_OF_4);
}

TEST_P(FaultyHubTest, QuickJoinsAndLeavesCostNothing) {
  TestApp& ann = playerInTournamentLobby();
  ann.command("server tournaments?wait=200");
  ann.command("server faults?hub=random");
  for (const int factor : {0, 20, 60}) {
    ann.tap(CUP_OF_4);
    reach(ann, Screens::TOURNAMENT_TREE);
    // The pause grows with the seed: seed 3 leaves after 0, 60 and 180 ms, so the seeds spread the
    // leave over the steps of joining.
    ann.command("wait " + std::to_string(factor * GetParam()));
    leaveAtOnce(ann);
  }
  ann.command("wait 40000");
  // Three fees were at stake, and the 40 s before this give late refunds time to arrive.
  EXPECT_EQ(gainOf(ann), 0);
}

// The end is left out here too: a size of 4 gives the seeds 1 to 3.
INSTANTIATE_TEST_SUITE_P(Seeds, FaultyHubTest, testing::Range(1, runSize(4, 41)));

}  // namespace
}  // namespace bg

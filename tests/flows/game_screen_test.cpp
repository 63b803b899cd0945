/*
 * Plays whole matches through real app instances against an in-process server, first against the
 * bot and then between two players. A typical test brings players into a match, steers it with
 * switches, account changes or server faults, ends it by a resignation, a timeout or play, and
 * then follows the result popup to a rematch, a new opponent, double or nothing, or the lobby. The
 * server's booked coins are the yardstick: what the screen and the client's wallet show is
 * compared with them. Order matters throughout, since faults and account changes take effect from
 * the moment they are sent.
 */
#include "app/debug/test_unit.h"
#include "app/helpers/static_gui.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/t.h"
#include "match/controller/bg_game.h"
#include "match/screen/features/game_features.h"
#include "match/screen/state_game.h"
#include "match/screen/view/game_view.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "model/stats.h"
#include "popups/app_popups.h"
#include "room/client/room_logic.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

// The balance a fresh account starts with. Tests that have not set the coins pass it as the
// balance before the match, so it must equal what the server grants.
constexpr std::int32_t START_COINS = 5000;

// The sign is left to the caller, because it belongs before the dollar sign: 2500 gives "$2,500",
// and a loss is passed as a positive number after a "-".
Text dollars(std::int32_t coins) {
  return "$" + StaticGUI::commaNum(coins);
}

// Helpers take the app they act on, since a test may run two at once. Code that touches the app's
// own singletons goes through run() or until() on that app.
class GameScreenFlow : public MatchFlowTest {
 protected:
  // The switch is registered only if this app does not have it yet, then made active in either
  // case.
  static void turnOn(TestApp& app, const char* testSwitch) {
    app.run([&] {
      if (!TestUnit::getTest(testSwitch)) TestUnit::addTest(testSwitch, true);
      TestUnit::setActive(testSwitch, true);
    });
  }
  // Changes the configuration of this one app. Callers set it before they resign, so that the
  // value is in place when the bot decides about a rematch.
  static void setBotRematchChance(TestApp& app, double chance) {
    app.run([&] { StaticConfig->config->opponent.rematch.accept_rematch_probability = chance; });
  }
  static std::int32_t currentBet(TestApp& app) {
    return app.run([] { return GameScreen::current()->currentBet(); });
  }
  // For events that take long in game time, such as a lost link or a bot's departure. The
  // condition is checked inside the app until the limit in milliseconds is reached.
  static void waitUntilSees(TestApp& app, const Text& text, std::int64_t milliseconds = 60000) {
    app.until([&] { return sees(text); }, milliseconds);
  }

  /// A button moves while its popup pops in.
  static void tapInPopup(TestApp& app, const Text& button) {
    app.see(button);
    app.command("wait 200");
    app.tap(button);
  }
  // A visible settings button marks the phone layout, where resigning sits in the side bar and the
  // bar must be opened first. If the bar is open already, the settings button is left alone. Both
  // layouts then ask for confirmation.
  static void resign(TestApp& app) {
    const bool isPhone = app.sees("gameSideBar.settingsBtn");
    if (isPhone && !app.sees("gameSideBar.resignBtn")) app.tap("gameSideBar.settingsBtn");
    app.tap(isPhone ? "gameSideBar.resignBtn" : "gameView.resignBtn");
    tapInPopup(app, "accept_btn");
  }
  /// Plays on until the player can offer a double, and offers it.
  void offerDouble(TestApp& app, const Players& players) {
    for (TestApp* next = nextToAct(players);; next = nextToAct(players)) {
      // A null here means that nobody can act any more, for instance because the match is over.
      // The assertion leaves this helper only, so the calling test runs on and fails at its next
      // expectation.
      ASSERT_NE(next, nullptr);
      // The button is looked for only when it is this player's move. Until it shows, whoever is
      // next plays a full turn, the opponent included if it is among the players.
      if (next == &app && app.sees("game.doubleBtn")) return app.tap("game.doubleBtn");
      next->command("turn");
    }
  }
  /// The bot declines the player's first double.
  TestApp& winnerAgainstBot() {
    TestApp& ann = playerInBotMatch();
    turnOn(ann, TestUnitsEnum::BOT_REJECTS_DOUBLE);
    offerDouble(ann, {ann});
    // A declined double ends the match at the stake before the double, so the winner gains one
    // minimum bet and not two.
    ann.see("Balance: " + dollars(START_COINS + MIN_BET));
    return ann;
  }

  /// The popup comes to show the server's balance, and the change since the match began.
  void expectResultAsBooked(TestApp& app, std::int32_t coinsBefore) {
    // The play-again button marks that the result popup is up. The server is asked only after
    // that, when the stake must no longer be reserved.
    app.see("endGamePopup.playAgainBtn");
    const local::Coins coins = coinsOf(app);
    EXPECT_EQ(coins.reserved, 0);
    const std::int32_t change = coins.wallet - coinsBefore;
    EXPECT_EQ(change > 0, app.run([] { return Stats->isWinner; }));
    app.see("Balance: " + dollars(coins.wallet));
    // A win is shown as the whole pot, a loss as the own stake. With a bet of 350 and a wallet
    // going from 1000 to 1350, the change is 350 and the popup shows "+$700"; the loser of that
    // match sees "-$350".
    app.see(change > 0 ? "+" + dollars(currentBet(app) + change) : "-" + dollars(-change));
  }
  void expectWalletAsBooked(TestApp& app) {
    // The server is read once and the client then gets five seconds to catch up. Call this only
    // when the server has finished booking, or the client is held to an outdated number.
    const std::int32_t booked = coinsOf(app).wallet;
    app.until([&] { return MyWallet::instance()->currentBalance() == booked; }, 5000);
  }
};

// Against the bot.

TEST_F(GameScreenFlow, NewGuestPlaysTheBotAndIsBackInTheLobbyWithTheServersBalance) {
  for (const TestDevice& device : {PHONE, TABLET}) {
    // At level 1 a good match can end in a level-up, with its bonus and its popup.
    order("account", {{"level", 3}});
    TestApp& ann = playerInLobby({.device = device});
    ann.tap("location_1");
    waitForMatch(ann);
    // The client shows the balance without the stake as soon as the match has begun.
    EXPECT_EQ(ann.run([] { return MyWallet::instance()->currentBalance(); }),
              START_COINS - MIN_BET);
    ann.see("CLICK TO ROLL");
    ann.command("match");
    expectResultAsBooked(ann, START_COINS);

    tapInPopup(ann, "endGamePopup.closeBtn");
    // Whether this offer comes depends on how the match went, and the dice decide that, so it is
    // closed only if it is there.
    if (ann.sees("offerPlayDONPopup.closeBtn")) tapInPopup(ann, "offerPlayDONPopup.closeBtn");
    ann.until(isInLobby);
    ann.see(dollars(coinsOf(ann).wallet));
    kill(ann);
  }
}

TEST_F(GameScreenFlow, BotMatchGoesOnAfterTheLinkDropsAndEarnsXp) {
  TestApp& ann = playerInBotMatch();
  // The user id is captured by value when the lambda is made; each call then reads the XP afresh
  // from the server.
  const auto bookedXp = [this, id = userIdOf(ann)] {
    return onServer(
        [&](local::Backend& server) { return server.accounts->get(id).experience().xp; });
  };
  turnOn(ann, TestUnitsEnum::BOT_ACCEPTS_DOUBLE);
  offerDouble(ann, {ann});
  const std::int32_t xpBefore = bookedXp();
  // The links drop right after the offer, so the bot's acceptance and the doubled bet have to get
  // through on a new connection.
  onServer([](local::Backend& server) { server.game->dropLinks(); });
  ann.until([] { return GameScreen::current()->currentBet() == 2 * MIN_BET; });
  // XP has grown while the match is still running, so the accepted double earns some by itself.
  EXPECT_GT(bookedXp(), xpBefore);
  EXPECT_EQ(ann.run([] { return MyXp::instance()->xp(); }), bookedXp());

  playToTheEnd({ann});
  expectResultAsBooked(ann, START_COINS);
}

TEST_F(GameScreenFlow, ALostLinkOffersNoReloadUntilTheMatchIsLost) {
  // One fault cuts the link and refuses new ones, the other keeps the server silent. Both must
  // lead to the same two notices.
  for (const char* fault : {"drop=1&refuse=1", "silent=1"}) {
    TestApp& ann = playerInBotMatch();
    ann.command(Text("server faults?") + fault);
    waitUntilSees(ann, "The connection to the server was lost, attempting to reconnect...");
    // While the app still tries to reconnect, a reload would throw away a match that may yet go
    // on.
    EXPECT_FALSE(ann.canTap("Reload")) << fault;
    waitUntilSees(ann, "The server closed the connection.", 90'000);
    ann.expectReport("Java Server is not available");
    // Without arguments the command lifts the faults; otherwise the reloaded app would meet the
    // same dead server.
    ann.command("server faults");
    ann.tap("Reload");
    ann.until(isInLobby);
    kill(ann);
  }
}

TEST_F(GameScreenFlow, RematchStartsAtTheMinimumStakeAndKeepsTheScore) {
  TestApp& ann = playerInBotMatch({.device = TABLET});
  setBotRematchChance(ann, 1);
  turnOn(ann, TestUnitsEnum::BOT_ACCEPTS_DOUBLE);
  offerDouble(ann, {ann});
  ann.until([] { return GameScreen::current()->currentBet() == 2 * MIN_BET; });
  resign(ann);
  expectResultAsBooked(ann, START_COINS);
  ann.see("You resigned");
  ann.see("rematch_bubble");

  const std::int32_t coins = coinsOf(ann).wallet;
  tapInPopup(ann, "endGamePopup.rematchBtn");
  waitForMatch(ann);
  // The last match ended at twice the minimum, and the doubled cube must not carry over into the
  // rematch.
  EXPECT_EQ(currentBet(ann), MIN_BET);
  EXPECT_TRUE(ann.sees("score_panel/1"));
  ann.run([&] {
    const GameView& view = *Screens::getState().as<StateGame>()->view();
    // Both name plates show the balance less the new stake: with 4800 coins after the first loss
    // and a stake of 100, the plate reads 4700.
    EXPECT_EQ(view.myDetails()->tokens(), coins - MIN_BET);
    EXPECT_EQ(view.opDetails()->tokens(),
              GameScreen::current()->getOpponent()->tokensInLeague() - MIN_BET);
  });

  // The bot's departure, planned for a minute or two after the first result, is off.
  ann.command("wait 20000");
  resign(ann);
  expectResultAsBooked(ann, coins);
  const std::int64_t shownAt = clock().now();
  waitUntilSees(ann, "Opponent left", 130000);
  // The departure has to be timed from the second result. One planned a minute after the first
  // would come at most about 40 seconds after the second, because 20 seconds were waited in
  // between.
  EXPECT_GE(clock().now() - shownAt, 55000);
}

TEST_F(GameScreenFlow, BotThatWantsNoRematchLeavesAndANewOpponentIsFound) {
  TestApp& ann = playerInBotMatch();
  setBotRematchChance(ann, 0);
  resign(ann);
  tapInPopup(ann, "endGamePopup.rematchBtn");
  ann.see("Waiting..");
  ann.see("Opponent left");

  // Only a weak reference is kept, so that the test itself does not hold the old game state alive.
  // It must be gone once the next match stands.
  const Weak<StateBase> first = ann.run([] { return Screens::getState(); });
  tapInPopup(ann, "endGamePopup.playAgainBtn");
  waitForMatch(ann);
  EXPECT_TRUE(first.gone());
  // Reading this in mid match works as the balance before it: the server counts the stake as
  // reserved and takes it from the wallet only with the result.
  const std::int32_t coins = coinsOf(ann).wallet;
  resign(ann);
  expectResultAsBooked(ann, coins);
}

TEST_F(GameScreenFlow, PlayerWhoLetsTheClockRunOutLoses) {
  TestApp& ann = playerInBotMatch();
  // Nobody plays a turn here, so the player's clock is all that can end the match.
  waitUntilSees(ann, "You ran out of time", 120000);
  expectResultAsBooked(ann, START_COINS);
}

TEST_F(GameScreenFlow, RematchWithoutCoinsOffersTheStoreAndClosingThatLeaves) {
  TestApp& ann = playerInBotMatch();
  resign(ann);
  // The result has to be booked before the coins are set; 99 are then too few for another stake.
  ann.see("endGamePopup.rematchBtn");
  ann.command("server account?coins=99");
  tapInPopup(ann, "endGamePopup.rematchBtn");
  tapInPopup(ann, "zeroCoinsPopup.closeBtn");
  ann.until(isInLobby);
}

TEST_F(GameScreenFlow, APlayerWithoutCoinsLeavesWhenTheStoreClosesByItself) {
  TestApp& ann = playerInBotMatch();
  resign(ann);
  ann.see("endGamePopup.rematchBtn");
  ann.command("server account?coins=99");
  tapInPopup(ann, "endGamePopup.playAgainBtn");
  tapInPopup(ann, "zeroCoinsPopup.buyBtn");
  ann.see("coinsStore.buyBtn");
  // The store opens on top of the game, and the game state stays current until the store closes.
  EXPECT_TRUE(ann.run([] { return Screens::currentStateIs(Screens::GAME); }));
  // Closes the store without a tap on its close button. The game must notice this too and leave,
  // as there are no coins to play on with.
  ann.run([] { AppPopups::instance()->msm()->clear(); });
  ann.until(isInLobby);
}

TEST_F(GameScreenFlow, DoubleOrNothingGoesOnUntilItIsLost) {
  TestApp& ann = winnerAgainstBot();
  tapInPopup(ann, "endGamePopup.closeBtn");
  // At stake is the pot of the match just won, not only the gain.
  ann.see(dollars(2 * MIN_BET));
  tapInPopup(ann, "offerPlayDONPopup.doubleBtn");
  for (bool isWon = true; isWon;) {
    // The popup of the round before must be gone at once. Otherwise the wait in the next line
    // would be met by the old popup and its old result.
    EXPECT_FALSE(ann.sees("winDonPopup.closeBtn"));
    ann.see("winDonPopup.closeBtn");
    ann.see("Balance: " + dollars(coinsOf(ann).wallet));
    expectWalletAsBooked(ann);
    isWon = ann.sees("You Won");
    if (isWon) ann.tap("winDonPopup.doubleBtn");
  }
  // The end does not depend on the number of wins. With a stake of 100 the match leaves 5100;
  // losing 200 gives 4900, and winning 200 before losing 400 gives 5300 and then 4900 as well.
  EXPECT_EQ(coinsOf(ann).wallet, START_COINS - MIN_BET);
  ann.tap("winDonPopup.closeBtn");
  ann.until(isInLobby);
}

TEST_F(GameScreenFlow, DoubleOrNothingWithoutAnAnswerEndsInTheLobby) {
  TestApp& ann = winnerAgainstBot();
  ann.command("server faults?api=doubleOrNothing&fail=silence");
  tapInPopup(ann, "endGamePopup.closeBtn");
  tapInPopup(ann, "offerPlayDONPopup.doubleBtn");
  ann.run([] {  // the duel stands over the middle of the board
    const GameView& view = *Screens::getState().as<StateGame>()->view();
    const Rect duel = view.layerDices()->boundsIn(view);
    // The middle of the dice layer must lie within 40 units of the middle of the board.
    EXPECT_NEAR(duel.x + duel.width / 2, BGGame::INSTANCE()->x(), 40);
  });
  // No answer ever comes, so the screen has to give up on its own, with the wallet as the server
  // has it.
  ann.until(isInLobby);
  expectWalletAsBooked(ann);
}

TEST_F(GameScreenFlow, RefusedOrFailedDoubleOrNothingGoesOnAtOnce) {
  quietLink();
  // In the first case the account cannot cover the pot of two minimum bets, in the second the
  // request fails.
  for (const char* trouble : {"account?coins=150",  // less than is at stake
                              "faults?api=doubleOrNothing&fail=lost"}) {
    TestApp& ann = winnerAgainstBot();
    ann.command(Text("server ") + trouble);
    tapInPopup(ann, "endGamePopup.closeBtn");
    tapInPopup(ann, "offerPlayDONPopup.doubleBtn");
    // The one-second limit is the point: there must be no duel and no waiting for a result.
    ann.until(isInLobby, 1000);
    kill(ann);
  }
}

TEST_F(GameScreenFlow, ALevelUpWaitsForTheResultOfDoubleOrNothing) {
  const char* const bonus = "bonus/txt";
  TestApp& ann = winnerAgainstBot();
  tapInPopup(ann, "endGamePopup.closeBtn");
  tapInPopup(ann, "offerPlayDONPopup.doubleBtn");
  // The XP arrives while the duel is running. The bonus may show only once the result popup is
  // there, or it would give away or cover the outcome.
  order("account", {{"user", userIdOf(ann)}, {"xp", 1000}});
  ann.see("dealer_score");
  EXPECT_FALSE(ann.sees(bonus));
  ann.see("winDonPopup.closeBtn");
  ann.see(bonus);
}

TEST_F(GameScreenFlow, ATapOnALevelUpTakesNoRematchWhenTheMatchHasEndedBelowIt) {
  TestApp& ann = playerInBotMatch();
  quietLink();  // the plaque shows for five seconds only
  turnOn(ann, TestUnitsEnum::BOT_REJECTS_DOUBLE);
  offerDouble(ann, {ann});
  order("account", {{"user", userIdOf(ann)}, {"xp", 300}});
  ann.run([] { MyWallet::instance()->getCoins(); });  // the reply tells of the new level
  ann.see("endGamePopup.rematchBtn");
  ann.see("Level up!");
  ann.command("wait 700");
  // The click goes to the place of the rematch button, which the plaque covers. It must close the
  // plaque and leave the button untouched, so no rematch is asked for.
  ann.command("click endGamePopup.rematchBtn");
  EXPECT_FALSE(ann.sees("Level up!"));
  EXPECT_TRUE(ann.sees("endGamePopup.rematchBtn"));
}

TEST_F(GameScreenFlow, SpecialBonusShowsBeforeTheRematch) {
  TestApp& ann = playerInBotMatch();
  setBotRematchChance(ann, 1);
  resign(ann);
  ann.see("endGamePopup.rematchBtn");
  ann.run([] {
    // Feeds the message in as though the server had sent it. The bonus popup has to be closed
    // before the rematch goes on.
    RoomLogic::SINGLETON()->passToRoomGraphics(Got_web_message{R"({"msgTypeId":12,"bonus":2500})"});
  });
  tapInPopup(ann, "endGamePopup.rematchBtn");
  ann.see("$2,500");
  tapInPopup(ann, "Button");
  waitForMatch(ann);
}

TEST_F(GameScreenFlow, LeavingInMidMatchReleasesTheStake) {
  TestApp& ann = playerInBotMatch();
  ann.run([] { GameScreen::current()->exitGame(); });
  ann.until(isInLobby);
  ann.command("wait 2000");  // until the lobby has the balance after the loss
  expectWalletAsBooked(ann);
}

TEST_F(GameScreenFlow, AScreenThatCannotBeBuiltOffersANewSession) {
  TestApp& ann = regularInLobby();
  // This entry makes the game state fail while it is being built. It does not outlast the reload,
  // so the next match starts normally.
  ann.run([] { T::getCustom().set("chat_is_blocked", "a text"); });
  seekMatch(ann);
  ann.expectReport("Failed to build StateSingle");
  ann.tap("Reload");
  ann.until(isInLobby);
  ann.tap("location_1");
  waitForMatch(ann);
}

TEST_F(GameScreenFlow, AppResetDuringAMatchLeadsToAWorkingLobby) {
  TestApp& ann = playerInBotMatch({.device = TABLET});
  ann.run([] { Shell::instance()->resetApp(); });
  ann.until(isInLobby);
  seekMatch(ann);
  waitForMatch(ann);
  // Playing a turn shows that the new match takes input after the reset, not merely that its
  // screen appears.
  ann.command("turn");
}

// Stands in for a running tournament with a fixed opponent and a short match clock. It holds no
// state: each call returns a new location or match with the same values.
class ShortTournamentMatch final : public GameTournament {
 public:
  Ref<TournamentLocation> currentTournamentLocation() const override {
    const auto location = make<TournamentLocation>();
    location->prizeAmount = 1'000'000;
    return location;
  }
  std::optional<Match> currentMatch() const override {
    // The 20 seconds for the match are fewer than the 45 for one move, so an idle player loses by
    // the match clock and not by the move clock.
    return Match{.secondsPerMove = 45, .timer = 20, .opponentName = "Seeded Sam"};
  }
};

TEST_F(GameScreenFlow, TournamentPlayerLosesWhenTheOwnMatchClockRunsOut) {
  TestApp& ann = regularInLobby({.device = TABLET});
  // Has to be in place before the match is sought, so that the match starts as a tournament match.
  ann.run([] { GameFeatures->tournament = make<ShortTournamentMatch>(); });
  seekMatch(ann);
  waitForMatch(ann);
  ann.see("Seeded Sam");
  ann.see("00:19");
  EXPECT_FALSE(ann.sees("current_bet"));
  waitUntilSees(ann, "endGamePopup.closeBtn");
  EXPECT_FALSE(ann.run([] { return Stats->isWinner; }));
}

TEST_F(GameScreenFlow, MatchClockCountsTheTimeInWhichTheDeviceSlept) {
  TestApp& ann = regularInLobby({.device = TABLET});
  ann.run([] { GameFeatures->tournament = make<ShortTournamentMatch>(); });
  seekMatch(ann);
  waitForMatch(ann);
  ann.see("00:19");
  // The device sleeps for ten seconds, so 00:19 must become 00:09. A clock that counted frames
  // would still stand near 00:19; the short wait lets the app draw again.
  clock().sleep(10'000);
  ann.command("wait 100");
  EXPECT_TRUE(ann.sees("00:09"));
}

TEST_F(GameScreenFlow, ArtAndControlsFitPagesOfAnyShape) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  // The page is black where nothing is drawn.
  const auto expectArtAt = [&](Point place) {
    const std::uint32_t colour = ann.run([&] {
      return World::current().stage().picture()->at(wrapToInt(place.x), wrapToInt(place.y));
    });
    EXPECT_NE(colour, 0xFF000000) << place.x << "," << place.y;
  };
  ann.command("resize 2560 1300");
  ann.see("Loading");
  // Three pixels from the left edge at half the height, where a wide page would first show a bare
  // strip.
  expectArtAt({3, 650});
  ann.until(isInLobby);
  seekMatch(ann);
  waitForMatch(ann);
  ann.see("gameView.bjBtn");
  expectArtAt({3, 30});
  expectArtAt({3, 500});

  ann.command("resize 1366 650");
  expectArtAt({3, 500});
  expectArtAt({1363, 500});
  // A page taller than wide leaves its gaps above and below, so the samples move to the middle
  // column, near the top and near the bottom.
  ann.command("resize 760 1000");
  expectArtAt({380, 100});
  expectArtAt({380, 930});
  EXPECT_TRUE(ann.canTap("Chat.tauntsBtn"));
}

// Against a person.

TEST_F(GameScreenFlow, StakeIsCappedByThePoorerPlayer) {
  TestApp& ann = regularInLobby({.device = TABLET});
  TestApp& bob = regularInLobby();
  // The balances are set before either player seeks, because the limit of the match is taken from
  // them.
  ann.command("server account?coins=350");
  bob.command("server account?coins=1000");
  for (TestApp* app : {&ann, &bob}) seekMatch(*app);
  for (TestApp* app : {&ann, &bob}) waitForMatch(*app);
  for (TestApp* app : {&ann, &bob}) {
    EXPECT_EQ(currentBet(*app), 100);
    EXPECT_TRUE(app->sees("$350"));
  }

  offerDouble(ann, {ann, bob});
  bob.tap("doublePopup.beaverBtn");
  for (TestApp* app : {&ann, &bob}) {
    // Accepting would make the stake 200 and the beaver doubles it again to 400, but Ann has only
    // 350, so it stops there.
    app->until([] { return GameScreen::current()->currentBet() == 350; });
    EXPECT_EQ(coinsOf(*app).reserved, 350);
  }
  // Bob owns the cube, but the stake cannot grow.
  while (nextToAct({ann, bob}) == &ann) ann.command("turn");
  EXPECT_FALSE(bob.sees("game.doubleBtn"));

  resign(ann);
  expectResultAsBooked(ann, 350);
  expectResultAsBooked(bob, 1000);
  EXPECT_EQ(coinsOf(bob).wallet, 1350);
  bob.see("Opponent resigned");
  tapInPopup(bob, "endGamePopup.rematchBtn");
  // Ann lost all of her 350 coins, so no rematch can be offered to her.
  bob.see("Opponent doesn't have enough coins");
}

TEST_F(GameScreenFlow, PlayersAgreeOnTheLimitAfterABalanceRoseBeforeTheRematch) {
  const auto [white, black] = playersInMatch();
  // White makes the rematch offer while Black is poor, and Black's balance rises before the
  // answer. If either side kept the older balance, the two would disagree on the limit and on when
  // doubling is allowed.
  black.command("server account?coins=250");
  resign(black);
  tapInPopup(white, "endGamePopup.rematchBtn");
  black.see("rematch_bubble");
  black.command("server account?coins=800");
  tapInPopup(black, "endGamePopup.rematchBtn");
  waitForMatch(white);
  waitForMatch(black);
  for (TestApp* app : {&white, &black}) EXPECT_TRUE(app->sees("$800"));

  offerDouble(white, {white, black});
  black.tap("doublePopup.doubleBtn");
  for (TestApp* app : {&white, &black}) {
    app->until([] { return GameScreen::current()->currentBet() == 2 * MIN_BET; });
  }
}

TEST_F(GameScreenFlow, AnOfferToDoubleClosesWhatMayCoverItAndTakesNoTapMeantForThat) {
  for (const char* opener : {"gameSideBar.settingsBtn", "gameSideBar.storeBtn"}) {
    SCOPED_TRACE(opener);
    const auto [white, black] = playersInMatch();
    white.command("turn");
    black.command("turn");
    black.tap(opener);
    offerDouble(white, {white, black});
    black.until([] { return sees("DoublePopup"); });
    // The popup is up but takes no tap yet, so a finger aimed at the side bar or the store cannot
    // accept the double by accident. Half a second later the same button works.
    EXPECT_FALSE(black.canTap("doublePopup.doubleBtn"));
    black.command("wait 500");
    EXPECT_FALSE(black.sees("gameSideBar.sfxBtn"));
    EXPECT_FALSE(black.sees("store.closeBtn"));
    black.tap("doublePopup.doubleBtn");
    kill(white);
    kill(black);
  }
}

TEST_F(GameScreenFlow, RematchNeedsBothPlayersAndEndsWhenOneLeaves) {
  const auto [white, black] = playersInMatch();
  resign(white);
  tapInPopup(white, "endGamePopup.rematchBtn");
  black.see("rematch_bubble");
  const std::int32_t coins = coinsOf(black).wallet;
  tapInPopup(black, "endGamePopup.rematchBtn");
  waitForMatch(white);
  waitForMatch(black);

  resign(black);
  expectResultAsBooked(black, coins);
  tapInPopup(black, "endGamePopup.closeBtn");
  black.until(isInLobby);
  white.see("Opponent left");
  // With the opponent gone the winner is offered double or nothing, and closing its result leads
  // to the lobby.
  tapInPopup(white, "endGamePopup.doubleBtn");
  white.tap("winDonPopup.closeBtn");
  white.until(isInLobby);
  expectWalletAsBooked(white);
}

TEST_F(GameScreenFlow, ARematchCanBePlayedAfterAMatchThatEndedBeforeItsDice) {
  const Players players{regularInLobby(), regularInLobby()};
  for (TestApp& app : players) seekMatch(app);
  const std::int32_t late = userIdOf(players[0]);
  const auto isPlaying = [=](local::Backend& server) { return server.rooms->isPlaying(late); };
  // Time is wound only until the server has the match. It is then timed out at once, before the
  // dice, and the rematch must still get dice of its own.
  ASSERT_TRUE(clock().windUntil([&] { return onServer(isPlaying); }));
  onServer([=](local::Backend& server) { server.rooms->timeOut(late); });

  for (TestApp& app : players) tapInPopup(app, "endGamePopup.rematchBtn");
  for (TestApp& app : players) waitForMatch(app);
  EXPECT_TRUE(nextToAct(players));
}

TEST_F(GameScreenFlow, ARematchThatBeginsClosesTheBonusOnTheWayToANewOpponent) {
  const auto [white, black] = playersInMatch();
  resign(black);
  tapInPopup(white, "endGamePopup.rematchBtn");
  black.see("rematch_bubble");
  white.run([] {
    RoomLogic::SINGLETON()->passToRoomGraphics(Got_web_message{R"({"msgTypeId":12,"bonus":2500})"});
  });
  // White gives up on the rematch and heads for a new opponent, but the bonus popup holds that up.
  // Black's acceptance arrives in this gap and must win.
  tapInPopup(white, "endGamePopup.playAgainBtn");
  white.see("$2,500");
  tapInPopup(black, "endGamePopup.rematchBtn");
  waitForMatch(white);
  waitForMatch(black);
  EXPECT_FALSE(white.sees("$2,500"));
}

TEST_F(GameScreenFlow, ARematchCanBeOfferedAgainOnceTheLoserHasBoughtCoins) {
  const auto [white, black] = playersInMatch();
  resign(black);
  black.command("server account?coins=99");
  tapInPopup(white, "endGamePopup.rematchBtn");
  white.see("Opponent doesn't have enough coins");
  tapInPopup(white, "Button");
  tapInPopup(black, "endGamePopup.rematchBtn");
  black.see("zeroCoinsPopup.buyBtn");

  black.command("server account?coins=800");
  // Takes the popup about missing coins away without a tap. The result screen must then accept a
  // new rematch offer, now that 800 coins are there.
  black.run([] { Screens::getState().as<StateGame>()->view()->msmMeta()->clear(); });
  tapInPopup(black, "endGamePopup.rematchBtn");
  white.see("rematch_bubble");
  tapInPopup(white, "endGamePopup.rematchBtn");
  waitForMatch(white);
  waitForMatch(black);
}

TEST_F(GameScreenFlow, ARematchCanBeOfferedAgainWhenTheOpponentsBalanceDidNotCome) {
  const auto [white, black] = playersInMatch();
  resign(black);
  white.see("endGamePopup.rematchBtn");
  white.command("server faults?api=getCoins&fail=silence");
  tapInPopup(white, "endGamePopup.rematchBtn");
  white.see("Waiting..");
  // The balance never arrives, so the wait has to run out and give the button back.
  waitUntilSees(white, "endGamePopup.rematchBtn", 20000);
  white.command("server faults");
  settle();
  // Black must not have heard of the first attempt, since an offer goes out only when the balance
  // is known.
  EXPECT_FALSE(black.sees("rematch_bubble"));
  tapInPopup(white, "endGamePopup.rematchBtn");
  black.see("rematch_bubble");
}

TEST_F(GameScreenFlow, DoublingTipsShowOnceThePlayerCanUseThem) {
  const auto [white, black] = playersInMatch();
  for (TestApp* app : {&white, &black}) {
    app->run([] {
      // Turns the tips back on in this app's configuration before the first turn is played.
      for (XML_tutorial& tip : StaticConfig->config->game_tutorials.edit()) tip.show = true;
    });
  }
  white.command("turn");
  black.see("Doubling cube");
  black.command("turn");
  white.see("Doubling cube");  // although White has rolled before
  white.tap("game.doubleBtn");
  black.see("Accept the offer to double");
  settle();
  EXPECT_FALSE(white.sees("Doubling cube"));
  black.tap("doublePopup.doubleBtn");
  EXPECT_FALSE(black.sees("Accept the offer to double"));
}

TEST_F(GameScreenFlow, MatchGoesOnAfterTheLinksDrop) {
  const auto [white, black] = playersInMatch();
  for (int turn = 0; turn < 4; ++turn) {
    nextToAct({white, black})->command("turn");
    // Drops the links after each of four turns, so that moves by either side meet a fresh
    // connection.
    onServer([](local::Backend& server) { server.game->dropLinks(); });
  }
  playToTheEnd({white, black});
  expectResultAsBooked(white, START_COINS);
  expectResultAsBooked(black, START_COINS);
}

TEST_F(GameScreenFlow, PlayerWinsWhenTheOpponentVanishes) {
  const auto [white, black] = playersInMatch();
  white.command("turn");
  kill(black);
  waitUntilSees(white, "endGamePopup.playAgainBtn", 180000);
  expectResultAsBooked(white, START_COINS);
  EXPECT_GT(coinsOf(white).wallet, START_COINS);
  // Double or nothing is offered later than the result, once the vanished opponent counts as gone.
  waitUntilSees(white, "endGamePopup.doubleBtn", 180000);
}

TEST_F(GameScreenFlow, OpponentWhoNeverStartsTheMatchIsGivenUp) {
  TestApp& ann = regularInLobby({.device = TABLET});
  TestApp& bob = regularInLobby();
  seekMatch(ann);
  seekMatch(bob);
  const auto isIn = [] { return Screens::currentStateIs(Screens::GAME); };
  clock().windUntil([&] { return ann.run(isIn) || bob.run(isIn); }, 60000);
  // The server falls silent as soon as one of the two apps has entered the game, so the match
  // cannot get going and both must be told that the opponent left.
  onServer([](local::Backend& server) { server.game->faults().silent = true; });
  waitUntilSees(ann, "Opponent has left the game");
  bob.see("opponentLeftPopup.closeBtn");
}

}  // namespace
}  // namespace bg

/*
 * Brings players from a started app into a match and plays it for them. Account and tips are set
 * on the server before the sign-in, then a match is sought, and the helpers wait until it is
 * really under way. Play goes through nextToAct, which winds the clock until someone has something
 * to do. State of the game is read inside an app with run, while accounts are read on the server.
 */
#include "tests/flows/match_flow_test.h"

#include "app/edition/globals.h"
#include "config/locations/level.h"
#include "lobby/start/play_board.h"
#include "localserver/accounts/accounts.h"
#include "match/board/board_container.h"
#include "match/controller/bg_game.h"
#include "popups/game_screen.h"

#include <algorithm>

namespace bg {

namespace {

/// Longer than any turn of the bot and any move clock.
constexpr std::int64_t LONGEST_WAIT = 300'000;

bool isPlaying() {
  return BGGame::INSTANCE()->isGameInProgress;
}

// A roll or an offered double is checked first, since there is no move to make on the board until
// it is dealt with. Otherwise the board must accept moves and the logic must have a current one.
bool hasToAct() {
  const Ref<BGGame> game = BGGame::INSTANCE();
  if (!game->isGameInProgress || !game->isMyTurn()) return false;
  if (game->getRollButton()->visible() || game->getAcceptDoubleButton()) return true;
  return game->getBoard()->takesMoves() && game->getLogic()->getCurrentMove();
}

TestApp& signInAs(TestApp& app, const Text& account, const Text& button) {
  // The orders come before the tap, so that the sign-in already finds this account with its tips
  // seen.
  app.command("server account?" + account);
  app.command("server tips?seen=all");
  app.tap(button);
  app.until(isInLobby);
  return app;
}

}  // namespace

TestApp& MatchFlowTest::regularInLobby(const TestApp::Options& options) {
  return signInAs(startApp(options), REGULAR, "stateLogin.loginGuestBtn");
}

TestApp& MatchFlowTest::memberInLobby(const TestApp::Options& options, const Text& account) {
  return signInAs(startApp(options), account, "stateLogin.loginBtn");
}

TestApp& MatchFlowTest::playerInBotMatch(const TestApp::Options& options) {
  TestApp& app = regularInLobby(options);
  seekMatch(app);
  waitForMatch(app);
  return app;
}

MatchFlowTest::Pair MatchFlowTest::playersInMatch(const TestApp::Options& one,
                                                  const TestApp::Options& other) {
  TestApp& ann = regularInLobby(one);
  TestApp& bob = regularInLobby(other);
  // Both have to search before either is waited for. Waiting for Ann first would leave her alone
  // until a bot steps in.
  seekMatch(ann);
  seekMatch(bob);
  waitForMatch(ann);
  waitForMatch(bob);
  // Catches the case in which a bot came first, as the two would then be in separate matches.
  if (!ann.run([] { return GameScreen::current()->isMulti(); })) throw Error("They did not meet");
  const bool isAnnFirst = ann.run([] { return BGGame::INSTANCE()->isMyTurn(); });
  return isAnnFirst ? Pair{ann, bob} : Pair{bob, ann};
}

void MatchFlowTest::seekMatch(TestApp& app) {
  app.run([] {
    Level::locations->currentLevel = Level::getFirst();
    PlayBoard::getInstance()->play(Level::getFirst(), nullptr);
  });
}

void MatchFlowTest::waitForMatch(TestApp& app) {
  app.until([] {
    const Ref<GameScreen> screen = GameScreen::current();
    // A game in progress is not enough: the board state must have come from the server, and the
    // stake must be set with no change pending.
    return screen && isPlaying() && BGGame::INSTANCE()->getServerEntry("boardState") &&
           screen->currentBet() > 0 && !screen->isChangeBetRequestPending();
  });
}

TestApp* MatchFlowTest::nextToAct(const Players& players) {
  TestApp* next = nullptr;
  // Looks for a player to act and stores the result in next. If several can act, the last one in
  // the list is taken. While someone still plays but nobody can act, it stays undecided and the
  // clock runs on.
  const auto isDecided = [&] {
    for (TestApp& app : players) {
      if (app.run(hasToAct)) next = &app;
    }
    return next || std::ranges::none_of(players, [](TestApp& app) { return app.run(isPlaying); });
  };
  if (!clock().windUntil(isDecided, LONGEST_WAIT)) {
    // The tree of the first player's screen goes into the error, to show where the match got
    // stuck.
    throw Error("The match does not go on\n" + players.front().get().command("tree"));
  }
  return next;
}

void MatchFlowTest::playToTheEnd(const Players& players) {
  // The loop ends at the null that nextToAct returns once no player is in a match.
  while (TestApp* app = nextToAct(players)) {
    if (app->canTap("doublePopup.doubleBtn")) {
      app->tap("doublePopup.doubleBtn");
    } else {
      app->command("turn");
    }
  }
}

std::int32_t MatchFlowTest::userIdOf(TestApp& app) {
  return app.run([] { return Globals->userId; });
}

local::Coins MatchFlowTest::coinsOf(TestApp& app) {
  const std::int32_t id = userIdOf(app);
  return onServer([&](local::Backend& server) { return server.accounts->get(id).coins(); });
}

}  // namespace bg

/*
 * Plays the mini-games with draws fixed in advance, then keeps playing while requests fail, and
 * compares the coins on the screen with the player's wallet. A test first orders the draws, then
 * opens the game, which sets `ann`, and the other helpers work on that app. The fixed part checks
 * exact amounts; the long part checks that the game neither gets stuck nor ends with a wrong
 * balance.
 */
#include "minigames/hub/mini_games.h"

#include "app/helpers/display_utils.h"
#include "app/helpers/static_gui.h"
#include "match/board/board_container.h"
#include "match/board/piece_graphics.h"
#include "match/controller/bg_game.h"
#include "minigames/hub/mini_game_container.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/buttons.h"
#include "tests/support/long_runs.h"

namespace bg {
namespace {

class MiniGameFlow : public MatchFlowTest {
 protected:
  /// A player with 5,000 coins, whose server was given the "minigames" order.
  void open(const char* game, const Dict& fields) {
    order("minigames", fields);
    ann = &playerInLobby();
    ann->until([&] { return MiniGames::getGame(game) != nullptr; });
    ann->run([&] { MiniGameContainer::getInstance()->openMiniGame(game); });
    ann->command("wait 500");
  }
  /// Waits until one of the controls can be tapped, and returns the first that can.
  Text waitFor(std::initializer_list<const char*> controls) {
    // The order of the list is the priority: of several controls that are ready, the first named
    // wins. The loop gives up after 120 waits of 500, or 60,000 ms, and the error names the first
    // control.
    const auto ready = [&] { return std::ranges::find_if(controls, bg::canPress); };
    for (int i = 0; i < 120 && ann->run(ready) == controls.end(); ++i) ann->command("wait 500");
    const auto found = ann->run(ready);
    if (found == controls.end()) throw Error(std::string("Stuck before ") + *controls.begin());
    return *found;
  }
  void tapWhenReady(const char* control) { ann->tap(waitFor({control})); }
  /// Misses a control that a late reply locks in this very moment.
  void tryToTap(const Text& control) { ann->command("tap-if " + control); }
  /// Every fourth request or its reply is lost, or the reply is nonsense.
  void sometimesFail(int turn, const Text& method) {
    // Turn 3 picks 3 / 4 % 3 = 0, "lost"; turn 7 picks "silence", turn 11 "garbage", and turn 15
    // starts over.
    constexpr const char* FAULTS[] = {"lost", "silence", "garbage"};
    if (turn % 4 != 3) return;
    onServer([&](local::Backend& server) {
      server.api->faults().order({.api = method, .fail = FAULTS[turn / 4 % 3], .times = 1});
    });
  }
  void expectServersBalance() { ann->see("$" + StaticGUI::commaNum(coinsOf(*ann).wallet)); }
  void expectStoreOfferAfterLosingAll(const char* buyButton) {
    ann->command("server account?coins=0");
    waitFor({buyButton});
  }

  TestApp* ann = nullptr;
  // Even 13 turns, 0 to 12, include turns 3, 7 and 11 and so order each kind of fault once.
  const int turns = runSize(13, 200);
};

TEST_F(MiniGameFlow, HighOrLow) {
  open(MiniGames::HIGH_LOW, {{"free", 1}, {"draws", "1,1,1,1"}});
  ann->see("Free $50 (1)");
  tapWhenReady("hol.highBtn");
  ann->see("YOU LOSE");
  waitFor({"hol.raiseBetBtn"});
  // The free game is lost without touching the 5,000 coins. The next one is paid: the raised bet
  // of 100 leaves $4,900.
  EXPECT_EQ(coinsOf(*ann).wallet, 5000);
  ann->tap("hol.raiseBetBtn");
  ann->tap("hol.highBtn");
  ann->see("$4,900");
  for (int turn = 0; turn < turns; ++turn) {
    sometimesFail(turn, "HoLPlay");
    tryToTap(waitFor({turn % 2 == 0 ? "hol.lowBtn" : "hol.highBtn"}));
    waitFor({"hol.lowBtn"});
  }
  expectServersBalance();
  expectStoreOfferAfterLosingAll("hol.buyBtn");
}

TEST_F(MiniGameFlow, Blackjack) {
  // A free blackjack; eights split into 18 and 11 against 17; 11 doubled to 21 against 17.
  open(MiniGames::BLACK_JACK, {{"free", 1}, {"draws", "0,4,12,4,7,9,20,6,9,2,4,9,5,6,9"}});
  ann->see("Free $100 (1)");
  for (const char* control : {"bj.playBtn", "bj.playBtn", "bj.splitBtn", "bj.standBtn",
                              "bj.standBtn", "bj.playBtn", "bj.doubleBtn"}) {
    tapWhenReady(control);
  }
  ann->see("YOU WIN");
  // The free blackjack pays 150 on 100. The split hands cancel out, as 18 beats 17 and 11 loses to
  // it, and the doubled hand wins twice its bet of 103, which makes 5,356.
  EXPECT_EQ(coinsOf(*ann).wallet, 5000 + 150 + 2 * 103);
  for (int turn = 0; turn < 2 * turns; ++turn) {
    // A turn is one tap, not one hand. Splitting goes first, then hitting on turns 0, 3, 6 and so
    // on or standing otherwise; a new hand is dealt when none of these is possible.
    const Text control =
        waitFor({"bj.splitBtn", turn % 3 ? "bj.standBtn" : "bj.hitBtn", "bj.playBtn"});
    sometimesFail(turn, "all");
    tryToTap(control);
  }
  ann->command("server faults");
  while (waitFor({"bj.playBtn", "bj.standBtn"}) != "bj.playBtn") ann->tap("bj.standBtn");
  expectServersBalance();
  expectStoreOfferAfterLosingAll("bj.buyBtn");
}

TEST_F(MiniGameFlow, Slots) {
  open(MiniGames::SLOTS, {{"draws", "6,7,6,8,8,8,1,2,3"}});
  ann->tap("slots.autoSpinBtn");
  ann->see("BIG WIN");
  ann->see("$880");
  ann->see("FREE SPINS");
  ann->see("Spin : 4");
  // One spin costs 9 * 11 = 99, so the least is 5000 - 99 + 880 = 5781. It is a lower bound
  // because the free spins run on and may add wins.
  EXPECT_GE(coinsOf(*ann).wallet, 5000 - 9 * 11 + 880);
  ann->until([] { return sees("Auto Spin : 10"); });
  ann->see("Auto Spin");
  for (int turn = 0; turn < turns; ++turn) {
    const Text spin = waitFor({"slots.spinBtn"});
    sometimesFail(turn, "slotspl");
    tryToTap(spin);
  }
  waitFor({"slots.linesDownBtn"});
  expectServersBalance();
  expectStoreOfferAfterLosingAll("slots.buyBtn");
}

TEST_F(MiniGameFlow, TheWebEditionOpensAGameFromItsButtonAndSharesARunOfWins) {
  order("minigames", {{"draws", "0,4,12,4,0,4,12,4,0,4,12,4,0,4,12,4"}});
  ann = &startApp({.launch = {.edition = "web"}});
  tapWhenReady("lobbyView.blackJackBtn");
  ann->command("wait 500");
  // The four draws repeat for each hand and deal a blackjack, which ends the hand at once, so no
  // other button is needed before the offer to share.
  for (int hand = 0; hand < 4; ++hand) tapWhenReady("bj.playBtn");
  tapWhenReady("winsInRow.shareBtn");
  ann->command("page-called qdr.feeds.postBJWins");
  waitFor({"bj.playBtn"});
}

TEST_F(MiniGameFlow, APanelLeftOpenHidesNoPieceOfAMatch) {
  ann = &regularInLobby({.device = TABLET});
  ann->until([] { return MiniGames::getGame(MiniGames::HIGH_LOW) != nullptr; });
  ann->run([] { MiniGameContainer::getInstance()->openMiniGame(MiniGames::HIGH_LOW); });
  seekMatch(*ann);
  waitForMatch(*ann);
  ann->run([] {
    // With the panel closed, the check below would prove nothing. Panel and pieces are both
    // measured in the board's coordinates, and a piece counts as hidden when its centre lies
    // inside the panel.
    ASSERT_TRUE(MiniGameContainer::getInstance()->isOpened());
    const Ref<Container> board = BGGame::INSTANCE()->getBoard();
    const Rect panel = MiniGames::getGame(MiniGames::HIGH_LOW)->boundsIn(*board);
    for (const auto& piece : Utils::findDisplayObjects<PieceGraphics>(board)) {
      EXPECT_FALSE(panel.contains(piece->boundsIn(*board).centre()));
    }
  });
}

}  // namespace
}  // namespace bg

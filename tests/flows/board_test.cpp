/*
 * Plays on the board through simulated input, once along the guide's first turn and once through a
 * whole match between two apps. Board state is read within an app's run(), which decides whose
 * board board() returns.
 */
#include "match/board/board_container.h"
#include "match/board/piece_graphics.h"
#include "match/controller/bg_game.h"
#include "runtime/input/input.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/pointer.h"

namespace bg {
namespace {

using BoardFlow = MatchFlowTest;

Ref<BoardContainer> board() {
  return BGGame::INSTANCE()->getBoard();
}

/// Presses on the top piece of a column for so long, and releases it where it was.
void pressOn(TestApp& app, std::int32_t column, std::int32_t milliseconds) {
  app.command("wait 500");
  app.run([&] {
    const Ref<Piece> top = board()->logic()->getCell2(column)->peek();
    Input::current().press(board()->getPieceGraphics(top)->localToGlobal({}));
  });
  app.command("wait " + std::to_string(milliseconds));
  // Releasing at the pointer's own place leaves no drag, so the length of the press alone makes
  // the difference.
  app.run([] { Input::current().release(Input::current().place()); });
}

TEST_F(BoardFlow, GuideLeadsThroughTheFirstTurnAndRepeatsATipWhenAPieceIsPutBack) {
  for (const TestDevice& device : {PHONE, TABLET}) {
    TestApp& ann = playerInLobby({.device = device});
    ann.tap("location_1");
    waitForMatch(ann);
    ann.tap("game.rollBtn");
    for (const auto& [tip, column] : {std::pair{"CLICK TO PLAY", 13}, {"MAKE YOUR 2ND MOVE", 18}}) {
      ann.see(tip);
      // A press of 600 ms picks the piece up and puts it back, so the tip stays; the short one
      // plays it and the tip goes.
      pressOn(ann, column, 600);
      EXPECT_TRUE(ann.sees(tip));
      pressOn(ann, column, 0);
      EXPECT_FALSE(ann.sees(tip));
      EXPECT_FALSE(ann.sees("game.undoBtn") || ann.sees("game.doneBtn"));
    }
    ann.see("OPPONENT'S TURN");
    EXPECT_EQ(ann.run([] { return board()->logic()->getCell2(19)->size(); }), 2);
    kill(ann);
  }
}

TEST_F(BoardFlow, OnePlayerDragsAndTheOtherTapsUntilAllPiecesAreBorneOff) {
  const auto [white, black] = playersInMatch({.device = TABLET}, {.device = PHONE});
  while (TestApp* next = nextToAct({white, black})) {
    next->command(next == &black ? "turn drags" : "turn taps");
  }
  const auto borneOff = [](TestApp& app) {
    return app.run([] {
      return std::pair{board()->getMyCollectedPieces(), board()->getOpponentCollectedPieces()};
    });
  };
  const auto [whites, blacks] = borneOff(white);
  EXPECT_EQ(std::max(whites, blacks), BackGammonBoard::NUM_OF_PIECES);
  // Each app counts its own pieces first, so the other's pair is the same one swapped. Either side
  // may have won, hence the maximum above.
  EXPECT_EQ(borneOff(black), std::pair(blacks, whites));
}

}  // namespace
}  // namespace bg

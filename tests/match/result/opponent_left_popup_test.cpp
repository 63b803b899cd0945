/*
 * Opens the notice that the opponent has left once for each of its two buttons, and checks that
 * either closes it and leads to its own call on the game screen.
 */
#include "match/result/opponent_left_popup.h"

#include "tests/match/result/result_test.h"

namespace bg {
namespace {

using OpponentLeft = ResultTest;

TEST_F(OpponentLeft, NamesTheOpponentAndLeadsToANewOneOrTheLobby) {
  for (const char* button : {"opponentLeftPopup.playBtn", "opponentLeftPopup.closeBtn"}) {
    show<OpponentLeftPopup>(game_);
    EXPECT_TRUE(sees("Maximilian"));
    EXPECT_TRUE(sees("Opponent has left the match"));
    tap(button);
    EXPECT_FALSE(screenPopups_->isShowing());
  }
  EXPECT_THAT(game_->calls, ::testing::ElementsAre("playAgain", "exit"));
}

}  // namespace
}  // namespace bg

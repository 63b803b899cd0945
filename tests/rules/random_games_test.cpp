/*
 * Plays random games to their end and checks on the way that turns can be undone and repeated. For
 * each turn, playTurn tries the offered choices on copies, plays random ones, undoes them and
 * plays the same columns again. playGame collects these columns and finally loads them into a
 * second board, which must arrive at the same position. The custom opening has to be set before
 * the first game.
 */
#include "tests/rules/rules_test.h"
#include "tests/support/long_runs.h"

namespace bg {
namespace {

const int GAMES = runSize(300, 10000);

class RandomGames : public RulesTest {
 protected:
  // The cells must not be empty. The choice comes from the random numbers of the test's world.
  const Ref<Cell>& anyOf(const VectorCell& cells) {
    return cells[static_cast<std::size_t>(
        world().random().below(static_cast<std::int32_t>(cells.size())))];
  }

  /// Plays each choice that the open turn offers on a copy of it.
  static void tryAll(const Turn& turn) {
    for (const std::int32_t source : turn.availableMoves()) {
      for (const std::int32_t target : turn.findMoves(source)) Turn(turn).move(source, target);
    }
  }

  /// Plays a random turn, undoes it, replays it and returns its columns.
  Columns playTurn(const Ref<BackGammonBoard>& board) {
    const auto before = placesOf(board);
    board->newMove();
    tryAll(board->turn());
    while (!board->isFinalMove()) board->chooseCell(anyOf(board->getPossibleCells()));
    const Columns columns = Board::userMove2Array(board->getCurrentMove());
    const auto after = placesOf(board);

    board->undoMove();
    EXPECT_EQ(placesOf(board), before);
    // The turn must be opened again after the undo, and it has to get the same dice, or the
    // columns would not fit.
    board->newMove();
    choose(board, columns);
    EXPECT_EQ(placesOf(board), after);
    return columns;
  }

  void playGame(std::int32_t seed) {
    const auto board = make<BackGammonBoard>(OpeningType::Custom);
    board->load(seed);
    auto saved = List<Columns>::make();
    while (board->getGameResult().isInProgress()) {
      saved.add(playTurn(board));
      board->finishedMove();
    }
    EXPECT_TRUE(board->getGameResult().isWin());

    const auto again = make<BackGammonBoard>(OpeningType::Custom);
    again->load(seed, saved);
    EXPECT_EQ(placesOf(again), placesOf(board));
    EXPECT_EQ(again->currMoveNum(), board->currMoveNum());
  }
};

TEST_F(RandomGames, RunToAResult) {
  BackGammonBoard::setCustomOpen(standard());
  for (std::int32_t seed = 1; seed <= GAMES; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    ASSERT_NO_THROW(playGame(seed));
    // Failed expectations inside playGame do not stop this loop, so it ends here at the first bad
    // seed.
    if (HasFailure()) return;
  }
}

}  // namespace
}  // namespace bg

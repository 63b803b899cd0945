/*
 * Checks BoardAnalyzer on a board whose first turn is open: taking choices back, trying out given
 * turns, finding a forced rest and counting for side bets. Choices are made on the board, and the
 * analyzer, which holds the same board, is asked afterwards. Some questions leave the board as it
 * was, while others take the choices back, and the tests check which is which.
 */
#include "rules/board_analyzer.h"

#include "rules/turns/possible_cells.h"
#include "tests/rules/rules_test.h"

namespace bg {
namespace {

/// The standard start with a roll of 6-1.
class BoardAnalyzerTest : public RulesTest {
 protected:
  BoardAnalyzerTest() {
    board->load(1);
    board->newMove();
  }

  std::vector<std::int32_t> chosen() const {
    return Board::userMove2Array(board->getCurrentMove()).items();
  }

  const Ref<BackGammonBoard> board =
      make<BackGammonBoard>(OpeningType::Original, [] { return true; });
  const Ref<BoardAnalyzer> analyzer = make<BoardAnalyzer>(board);
};

TEST_F(BoardAnalyzerTest, TakesChoicesBack) {
  choose(board, {13, 19, 18});
  analyzer->undoLastStep();
  EXPECT_EQ(chosen(), Columns({13}).items());
  EXPECT_TRUE(analyzer->isFirstMove());
  EXPECT_EQ(board->getCell2(13)->size(), 5);

  choose(board, {19, 18});
  EXPECT_FALSE(analyzer->isFirstMove());
  analyzer->undoOneStep();
  EXPECT_EQ(chosen(), Columns({13, 19}).items());
  EXPECT_EQ(board->currBgMove()->getDiceRemain(1), 0);
  EXPECT_FALSE(board->currBgMove()->selectedCell);

  // With no choice left to take back, undoLastStep does nothing.
  board->undoMove();
  analyzer->undoLastStep();
  EXPECT_FALSE(board->getCurrentMove());
}

TEST_F(BoardAnalyzerTest, TellsWhetherAMoveCanBeSwapped) {
  const auto places = placesOf(board);
  // These steps also work in the other order. In the next turn, 13 to 19 to 20, playing the 1
  // first would stop at column 14, where Black has five pieces.
  EXPECT_TRUE(analyzer->canScrambleMove({13, 19, 18, 19}));
  EXPECT_FALSE(analyzer->canScrambleMove({13, 19, 19, 20}));
  EXPECT_FALSE(analyzer->canScrambleMove({13, 20}));
  EXPECT_FALSE(board->getCurrentMove());
  EXPECT_EQ(placesOf(board), places);
}

TEST_F(BoardAnalyzerTest, SearchesFromTheChoicesMade) {
  // The 6 is used and 20 is chosen as the source of the 1, so 21 is the one answer left. getMoves
  // returns just this missing column and takes the choices back, which is why the last check,
  // asked from the start of the turn, is false.
  choose(board, {13, 19, 20});
  EXPECT_TRUE(analyzer->isOneOptionLeft());
  EXPECT_EQ(analyzer->getMoves().items(), Columns({21}).items());
  EXPECT_TRUE(chosen().empty());
  EXPECT_FALSE(analyzer->isOneOptionLeft());
}

TEST_F(BoardAnalyzerTest, CountsForSideBets) {
  // Five columns instead of six, because the opponent holds the sixth: column 7 on one side and
  // column 20 on the other.
  EXPECT_EQ(columnsOf(analyzer->getPossibleCellsFromBar(true)).items(),
            Columns({2, 3, 4, 5, 6}).items());
  EXPECT_EQ(columnsOf(analyzer->getPossibleCellsFromBar(false)).items(),
            Columns({21, 22, 23, 24, 25}).items());
  EXPECT_EQ(analyzer->getHomePiecesCount(true), 5);
  EXPECT_EQ(analyzer->getHomePiecesCount(false), 5);
  EXPECT_EQ(analyzer->getLastPiecePosition(false), 24);
  EXPECT_FALSE(analyzer->canMoveFromBar(PlayerColor::White));
}

TEST_F(BoardAnalyzerTest, MapsSourcesToTheirTargets) {
  const auto cells = make<PossibleCells>(board);
  cells->calc();
  // 19 is reached with the 6 and 20 with both dice. 14 is missing because Black holds it, and the
  // source itself comes last, since choosing it again drops the choice.
  EXPECT_EQ(columnsOf(cells->getPossibleCells(board->getCell2(13))).items(),
            Columns({19, 20, 13}).items());
  EXPECT_TRUE(cells->getPossibleCells(board->getCell2(14)).isNull());
  EXPECT_TRUE(chosen().empty());
}

}  // namespace
}  // namespace bg

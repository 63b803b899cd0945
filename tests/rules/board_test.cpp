/*
 * Checks the board's own rules: rolls and openings, refused choices and saved turns, stepping back
 * and forward, and the price of a win. A board is made, loaded with a seed and perhaps with
 * earlier turns, and newMove then opens a turn for which cells are chosen in pairs of source and
 * target. finishedMove closes the turn and tells whether the opponent is passed over. The tests
 * with a custom position set it on the class before they load the board.
 */
#include "rules/runtime_exception.h"
#include "tests/rules/rules_test.h"

namespace bg {
namespace {

class BoardTest : public RulesTest {
 protected:
  using Game = List<Columns>;

  // The position is kept by the class and not by a board, so it must be set before the load.
  static Ref<BackGammonBoard> boardAt(const BoardState& state) {
    BackGammonBoard::setCustomOpen(state);
    const auto board = make<BackGammonBoard>(OpeningType::Custom);
    board->load(1);
    return board;
  }
};

TEST_F(BoardTest, OpensTheFirstMatchWithSixOne) {
  bool isFirstMatch = true;
  const auto board = make<BackGammonBoard>(OpeningType::Original, [&] { return isFirstMatch; });
  board->load(1);
  board->newMove();
  EXPECT_EQ(board->currBgMove()->dices.toString(), "6-1");
  // The callback is asked again when a turn opens, so changing the flag after the load still
  // changes the roll.
  isFirstMatch = false;
  board->newMove();
  EXPECT_EQ(board->currBgMove()->dices.toString(), "6-2");
  isFirstMatch = true;
  // An empty turn uses up the first roll. The second one is 5-2, although the flag is set again,
  // because the fixed 6-1 concerns the first roll alone.
  board->load(1, {Columns::make()});
  board->newMove();
  EXPECT_EQ(board->currBgMove()->dices.toString(), "5-2");
}

TEST_F(BoardTest, TakesARefusedTurnBackAndKeepsThoseBefore) {
  // Seed 1 rolls 6-2, then 5-2.
  const Columns first{13, 19, 18, 20};
  const auto board = make<BackGammonBoard>();
  board->load(1, {first});
  const auto places = placesOf(board);
  // It is Black's turn with 5-2, and Black moves towards lower columns: the correct form is 14 to
  // 9 and 9 to 7, as played at the end of the test.
  const std::vector<Columns> refused{
      {14, 9},              // half a turn
      {14, 9, 9},           // half a move
      {14, 9, 9, 7, 7, 5},  // too many dice
      {14, 9, 13, 11},      // a piece of the opponent
      {14, 9, 14, 13},      // no such die
      {25, 23, 25, 20},     // a point that the opponent holds
      {14, 9, 14, 99},      // no such column
  };
  for (const Columns& turn : refused) {
    SCOPED_TRACE(turn.size());
    // The load fails at the second turn but keeps the first one, and it leaves no turn open, so
    // newMove can go on from there.
    EXPECT_THROW(board->load(1, {first, turn}), Error);
    EXPECT_EQ(placesOf(board), places);
    EXPECT_EQ(board->currMoveNum(), 1);
    EXPECT_FALSE(board->getCurrentMove());
  }
  board->newMove();
  choose(board, {14, 9, 9, 7});
  EXPECT_FALSE(board->finishedMove());
}

TEST_F(BoardTest, RefusesWhatIsNotOffered) {
  const auto board = boardAt(standard());
  // Without an open turn, finishedMove just returns false, but choosing a cell throws. Once a turn
  // is half played, finishedMove throws, too.
  EXPECT_FALSE(board->finishedMove());
  EXPECT_THROW(board->chooseCell(board->getCell2(2)), RuntimeException);
  board->newMove();
  choose(board, {13});
  const Columns offered = columnsOf(board->getPossibleCells());
  EXPECT_THROW(board->chooseCell(board->getCell2(14)), RuntimeException);
  EXPECT_THROW(board->finishedMove(), RuntimeException);
  EXPECT_EQ(columnsOf(board->getPossibleCells()).items(), offered.items());
  EXPECT_EQ(board->getCurrentMove()->size(), 1);
}

TEST_F(BoardTest, LaysOutEveryOpening) {
  for (std::int32_t i = 0; i < OpeningType::count(); ++i) {
    const OpeningType type = OpeningType::at(i);
    // Custom has no layout of its own and depends on what setCustomOpen was given.
    if (type == OpeningType::Custom) continue;
    const auto board = make<BackGammonBoard>(type);
    board->load(1);
    EXPECT_NO_THROW(placesOf(board)) << type.name();
  }
}

TEST_F(BoardTest, RefusesAnOpeningWithoutAllPieces) {
  BoardState state = standard();
  const auto board = boardAt(state);
  // This makes 16 white pieces. The -1 below brings the sum back to 15, so that position must be
  // refused for its negative count.
  ++state.whiteBar;
  EXPECT_THROW(BackGammonBoard::setCustomOpen(state), RuntimeException);
  state.whiteOff = -1;
  EXPECT_THROW(BackGammonBoard::setCustomOpen(state), RuntimeException);
  // A refused position does not replace the one set before, so the standard one is laid out again.
  board->load(1);
  EXPECT_EQ(BoardState::createFromLogic(*board), standard());
}

TEST_F(BoardTest, StepsThroughItsTurns) {
  // Black is closed out with a piece on the bar, so White plays on.
  BoardState state{.points = {-14}, .blackBar = 1};
  // Columns 20 to 25, where Black would have to enter, get two white pieces each. With the three
  // in column 3 White has its 15.
  std::fill_n(state.points.begin() + 18, 6, 2);
  state.points[1] = 3;
  const auto board = boardAt(state);
  board->newMove();
  choose(board, {3, 9, 9, 11});
  EXPECT_TRUE(board->finishedMove());
  // Black's turn that was passed over is counted, too. Going back therefore leads from 2 to 0, and
  // forward() returns White's move and leads to 2 again.
  EXPECT_EQ(board->currMoveNum(), 2);
  const auto places = placesOf(board);

  board->back();
  EXPECT_EQ(board->currMoveNum(), 0);
  EXPECT_EQ(BoardState::createFromLogic(*board), state);
  EXPECT_EQ(Board::userMove2Array(board->forward()).items(), Columns({3, 9, 9, 11}).items());
  EXPECT_EQ(board->currMoveNum(), 2);
  EXPECT_EQ(placesOf(board), places);

  board->backToStart();
  board->newMove();
  // A different turn played after going back replaces the old one, so nothing is left to go
  // forward to.
  choose(board, {3, 5, 3, 9});
  board->finishedMove();
  EXPECT_FALSE(board->isForward());
  EXPECT_EQ(board->getTotalMovesMade(), 2);
}

TEST_F(BoardTest, ComputesTheWinLevel) {
  struct Case {
    const char* what;
    std::vector<std::pair<std::int32_t, std::int32_t>> white;  // column, count
    std::vector<std::pair<std::int32_t, std::int32_t>> black;
    std::int32_t price;
  };
  // The price is positive when White wins and negative when Black does. Columns 19 and 8 lie just
  // outside the homes, 20 to 25 for White and 2 to 7 for Black, so 15 pieces there cost 2 and not
  // 3.
  const std::vector<Case> cases{
      {"one borne off", {{27, 15}}, {{0, 1}, {26, 14}}, 1},
      {"none borne off", {{27, 15}}, {{19, 15}}, 2},
      {"one in the winner's home", {{27, 15}}, {{20, 1}, {7, 14}}, 3},
      {"one on the bar", {{27, 15}}, {{26, 1}, {7, 14}}, 3},
      {"Black wins, none borne off", {{8, 15}}, {{0, 15}}, -2},
      {"Black wins, one in its home", {{7, 1}, {8, 14}}, {{0, 15}}, -3},
      {"in progress", {{25, 1}, {27, 14}}, {{2, 1}, {0, 14}}, 0},
  };
  for (const Case& one : cases) {
    std::vector<std::int32_t> position(BackGammonBoard::COLS);
    for (const auto& [column, count] : one.white)
      position[static_cast<std::size_t>(column)] = count;
    for (const auto& [column, count] : one.black)
      position[static_cast<std::size_t>(column)] = -count;
    const GameResult result = boardAt(stateOf(Columns(position)))->getGameResult();
    EXPECT_EQ(result.white_price, one.price) << one.what;
    EXPECT_EQ(result.isInProgress(), one.price == 0) << one.what;
  }
}

}  // namespace
}  // namespace bg

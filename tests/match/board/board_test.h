/*
 * Puts a board with its own rules engine at the centre of a test stage and offers the steps a
 * match controller would take. A test calls start, which picks the dice by seed and opens the
 * turn, then roll, and then taps, holds or drags by column; chosen, available and
 * showsEnginePosition read the outcome. Finished turns and moved pieces are recorded through
 * listeners on the board.
 */
#pragma once

#include "match/board/board_container.h"
#include "match/board/cell_graphics.h"
#include "match/board/move_event.h"
#include "match/board/piece_graphics.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/support/view_test.h"

#include <vector>

namespace bg {

/// A board on the stage. The test takes the part of the match controller.
class BoardTest : public ViewTest {
 protected:
  using Columns = std::vector<std::int32_t>;
  // Index 0 is column 2. Positive counts are White's pieces, which move to higher columns, and
  // negative ones are Black's.
  static constexpr BoardState OPENING{
      {2, 0, 0, 0, 0, -5, 0, -3, 0, 0, 0, 5, -5, 0, 0, 0, 3, 0, 5, 0, 0, 0, 0, -2}};

  explicit BoardTest(const TestDevice& device = PHONE) : ViewTest(device) {
    loadSession();
    board_ = make<BoardContainer>(logic_, make<BoardAnalyzer>(logic_));
    board_->moveTo(device.width / 2, device.height / 2);
    world().stage().add(board_);
    board_->setAsset(Art::create("boards/royal_palace"));
    board_->listen(MoveEvent::FINISHED, {board_, [this](const MoveEvent& event) {
                                           finished_.emplace_back(event.userMoveArr.begin(),
                                                                  event.userMoveArr.end());
                                           // Taken inside the event, to tell whether the engine
                                           // had committed the turn by then.
                                           turnsWhenFinished_ = logic_->getTotalMovesMade();
                                         }});
    board_->listen(BoardContainer::MOVE_PIECE, {board_, [this] { ++piecesMoved_; }});
  }

  /// Starts a match in which White's first roll is `bigger` and `smaller`.
  void start(std::int32_t bigger, std::int32_t smaller, const BoardState& position = OPENING,
             PlayerColor player = PlayerColor::White) {
    BackGammonBoard::setCustomOpen(position);
    board_->reset();
    board_->setColor(player.isWhite());
    // The seed decides the roll, so seeds are tried until one gives it. The search has no end for
    // a roll that cannot come, such as two equal dice or the smaller number given first.
    for (std::int32_t seed = 1;; ++seed) {
      board_->load(seed);
      const Dices dices(logic_->getRandomSeed());
      if (dices.biggerDice == bigger && dices.smallerDice == smaller) break;
    }
    nextTurn();
  }

  void nextTurn() {
    board_->newMove();
    board_->setTurn(logic_->getCurrColor().isWhite() == board_->isWhite(), true);
    board_->updateDoubleCube();
  }

  void roll() {
    board_->onClickRoll();
    // The cells are offered only when the dice have come to rest, which the second waited below
    // covers unless a cup is used.
    board_->rollDice({board_, &BoardContainer::showPossibleCells});
    pass(1000);
  }

  void pass(std::int64_t milliseconds) { clock().wind(milliseconds); }
  Point placeOf(std::int32_t column) const {
    return board_->getCellGraphics(column)->getBox(0)->localToGlobal({});
  }
  void tapColumn(std::int32_t column) {
    // Keeps this tap from counting as the second of a quick pair.
    pass(500);
    tapAt(placeOf(column));
  }
  /// Presses on a column and holds its piece over a point of the stage.
  void hold(std::int32_t column, Point at) {
    Input::current().press(placeOf(column));
    Input::current().move(at);
    // Longer than a tap may last, so the press counts as a hold.
    pass(550);
  }
  void drag(std::int32_t column, Point to) {
    hold(column, to);
    Input::current().release(to);
  }

  // Sources and targets in turn: 13, 19 is one step. A piece still in hand gives its source alone.
  Columns chosen() const {
    const List<std::int32_t> columns = Board::userMove2Array(logic_->getCurrentMove());
    return {columns.begin(), columns.end()};
  }
  // Before a choice these are the columns that can be played from; with a piece in hand or
  // hovered, its own column and its targets.
  Columns available() const {
    Columns columns;
    for (std::int32_t column = 0; column < BackGammonBoard::COLS; ++column) {
      if (board_->getCellGraphics(column)->isAvailable()) columns.push_back(column);
    }
    return columns;
  }

  /// Every piece shows, opaque, on the cell where the engine has it.
  ::testing::AssertionResult showsEnginePosition() {
    for (const Ref<Piece>& piece : logic_->getPieces()) {
      const Ref<PieceGraphics> shown = board_->getPieceGraphics(piece);
      const Ref<CellGraphics> cell = board_->getCellGraphics(piece->getCell()->position.col);
      if (!shown->stage() || shown->alpha() != 1 ||
          !cell->boundsIn(*board_).contains(shown->place())) {
        return ::testing::AssertionFailure() << "piece " << piece->id << " is not in its place";
      }
    }
    return ::testing::AssertionSuccess();
  }

  const Ref<BackGammonBoard> logic_ = make<BackGammonBoard>(OpeningType::Custom);
  Ref<BoardContainer> board_;
  std::vector<Columns> finished_;
  std::int32_t turnsWhenFinished_ = -1;
  std::int32_t piecesMoved_ = 0;
};

class TabletBoardTest : public BoardTest {
 protected:
  TabletBoardTest() : BoardTest(TABLET) {}
};

}  // namespace bg

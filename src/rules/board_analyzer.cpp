/*
 * Answers questions about the open turn, either by searching copies of it or by playing on the
 * board itself. Search works on Turn values in the mover's own numbering and records its choices
 * as columns, so the board is untouched while it runs. The undo and swap operations instead drive
 * the shared logic_ board through undoMove, newMove and chooseCell, in that order, so they rewind
 * or close the turn that was open.
 */
#include "rules/board_analyzer.h"

#include "framework/logs/logger.h"

#include <algorithm>
#include <optional>

namespace bg {

namespace {

const PerWorld<Logger> boardAnalyzerLog{"BoardAnalyzer", 50};

/// Plays a turn in every possible way, in the board's order of choices, until two results differ.
class Search {
 public:
  bool chooseSource(const Turn& turn) {
    const std::vector<std::int32_t> sources = turn.availableMoves();
    // With no source left the turn is over, and its end is checked against the first one found.
    if (sources.empty()) return isSameEnd(turn.side);
    return std::ranges::all_of(sources, [&](std::int32_t source) {
      choices_.push_back(turn.side.color.ithPosition(source));
      const bool isSame = chooseTarget(turn, source);
      choices_.pop_back();
      return isSame;
    });
  }

  bool chooseTarget(const Turn& turn, std::int32_t source) {
    return std::ranges::all_of(turn.findMoves(source), [&](std::int32_t target) {
      // Each target gets its own copy, so the next one starts from the position before this move.
      Turn after = turn;
      after.move(source, target);
      choices_.push_back(turn.side.color.ithPosition(target));
      const bool isSame = chooseSource(after);
      choices_.pop_back();
      return isSame;
    });
  }

  std::vector<std::int32_t> finalMoves;

 private:
  bool isSameEnd(const Side& side) {
    // Only the resulting Side counts, not the path to it. The first end becomes the reference, and
    // its path is the one kept in finalMoves.
    if (finalState_) return side == *finalState_;
    finalState_ = side;
    finalMoves = choices_;
    return true;
  }

  std::vector<std::int32_t> choices_;
  std::optional<Side> finalState_;
};

}  // namespace

bool BoardAnalyzer::isOneOptionLeft() {
  // With nothing left to choose, the turn is not reopened and getMoves keeps its earlier result.
  if (logic_->isFinalMove()) return false;
  const Turn turn = logic_->turn();
  const Ref<Cell> selected = logic_->currBgMove()->selectedCell;
  Search search;
  // ithPosition turns the selected column into the mover's own numbering: for Black, column 20
  // becomes 27 - 20 = 7.
  const bool isOne =
      selected ? search.chooseTarget(turn, turn.side.color.ithPosition(selected->position.col))
               : search.chooseSource(turn);
  finalMoves_ = List<std::int32_t>(std::move(search.finalMoves));
  logic_->undoMove();
  logic_->newMove();
  return isOne;
}

void BoardAnalyzer::undoOneStep() {
  rebuildWithout(1);
}

void BoardAnalyzer::undoLastStep() {
  const Ref<const UserMove> move = logic_->getCurrentMove();
  if (!move) {
    boardAnalyzerLog->info("undoLastStep - logic.getCurrentMove(): current move is null!");
    return;
  }
  if (move->size() == 0) {
    boardAnalyzerLog->info(
        "undoLastStep - logic.getCurrentMove().chosenCells: chosen cells is empty!");
    return;
  }
  rebuildWithout(2);
}

bool BoardAnalyzer::canScrambleMove(const List<std::int32_t>& move) {
  if (move.size() != 4) return false;
  try {
    // The move holds source, target, source, target, so {2, 5, 13, 17} is compared with {13, 17,
    // 2, 5}.
    return play(move) == play({move[2], move[3], move[0], move[1]});
  } catch (const Error&) {
    // An Error leaves play before its closing undoMove, so the half-played turn is taken back
    // here.
    logic_->undoMove();
    return false;
  }
}

VectorCell BoardAnalyzer::getPossibleCellsFromBar(bool isWhite) const {
  const PlayerColor opponent = getPlayerColor(!isWhite);
  VectorCell cells = VectorCell::make();
  const std::int32_t first = isWhite ? 2 : 20;
  for (std::int32_t column = first; column < first + 6; ++column) {
    const Ref<Cell>& cell = logic_->getCell2(column);
    // A single opposing piece does not block a point; two or more do.
    if (cell->sizeOfColor(opponent) < 2) cells.add(cell);
  }
  return cells.empty() ? nullptr : cells;
}

std::int32_t BoardAnalyzer::getHomePiecesCount(bool isWhite) const {
  const PlayerColor color = getPlayerColor(isWhite);
  std::int32_t count = 0;
  for (std::int32_t place = 20; place <= 25; ++place) {
    // Places 20 to 25 are columns 20 to 25 for White, but 7 down to 2 for Black.
    count += logic_->getCell2(color.ithPosition(place))->sizeOfColor(color);
  }
  return count;
}

std::int32_t BoardAnalyzer::getLastPiecePosition(bool isWhite) const {
  return logic_->getMaxBearOff(getPlayerColor(isWhite));
}

PlayerColor BoardAnalyzer::getPlayerColor(bool isWhite) {
  return isWhite ? PlayerColor::White : PlayerColor::Black;
}

void BoardAnalyzer::rebuildWithout(std::int32_t lastCells) {
  // Read before undoMove, which takes away the open turn that holds these cells.
  const VectorCell chosen = logic_->getCurrentMove()->chosenCells();
  logic_->undoMove();
  logic_->newMove();
  // The signed cast matters: with one cell chosen and two to drop, the bound is -1 and nothing is
  // replayed.
  for (std::int32_t i = 0; i < static_cast<std::int32_t>(chosen.size()) - lastCells; ++i) {
    logic_->chooseCell(chosen[static_cast<std::size_t>(i)]);
  }
}

BoardState BoardAnalyzer::play(const List<std::int32_t>& move) {
  logic_->undoMove();
  logic_->newMove();
  for (const std::int32_t column : move) logic_->chooseCell(logic_->getCell2(column));
  // The snapshot must come before undoMove, which takes the played pieces back.
  const BoardState end = BoardState::createFromLogic(*logic_);
  logic_->undoMove();
  return end;
}

}  // namespace bg

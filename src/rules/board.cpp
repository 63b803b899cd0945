/*
 * Runs the turns of a board game and keeps its history, while derived boards supply the rules
 * through the _override methods. A turn goes from newMove() through chooseCell(), until no cell is
 * possible, to finishedMove(). Piece movements gather in actions_, and completePartMove() bundles
 * them into steps of the turn, which undo, back() and forward() rely on. load() rebuilds a
 * position by playing the saved turns again.
 */
#include "rules/board.h"

#include "framework/logs/logger.h"
#include "rules/runtime_exception.h"

#include <algorithm>
#include <ranges>

namespace bg {

namespace {

const PerWorld<Logger> boardLog{"LoadBoard", 10};

bool existsDuplicates(const VectorCell& cells) {
  for (auto cell = cells.begin(); cell != cells.end(); ++cell) {
    if (std::find(cell + 1, cells.end(), *cell) != cells.end()) return true;
  }
  return false;
}

/// Truncates and centres a text in a column of the dump.
std::string field(const std::string& text) {
  constexpr std::size_t WIDTH = 14;
  const std::string shown = text.substr(0, WIDTH);
  // An odd blank goes to the right: "abc" leaves 11, 5 before it and 6 after.
  const std::size_t blanks = WIDTH - shown.size();
  return std::string(blanks / 2, ' ') + shown + std::string(blanks - blanks / 2, ' ');
}

}  // namespace

Board::Board(std::int32_t rows, std::int32_t cols) : rows_(rows), cols_(cols) {
  if (rows < 0 || cols < 0) {
    throw RuntimeException("_rows and _cols must be not negative! _rows=" + std::to_string(rows) +
                           "_cols=" + std::to_string(cols));
  }
  for (std::int32_t row = 0; row < rows; ++row) {
    // Cells are stored row by row, which getCell() relies on for its index.
    for (std::int32_t col = 0; col < cols; ++col) cells_.push_back(make<Cell>(Position{row, col}));
  }
}

void Board::load(std::int32_t seed, const List<List<std::int32_t>>& savedGame) {
  boardLog->info("Loaded board, seed=", seed);
  // An open turn is undone before the pieces are taken off and the history is cleared.
  undoMove();
  movedBackNum_ = 0;
  for (const Ref<Piece>& piece : allPieces_) {
    if (piece->getCell()) piece->moveToWithoutRecord(nullptr);
  }
  userMoves_.clear();
  // Must be in place before the saved turns are played, since replaying them can ask for random
  // values.
  random_ = HistoryRandom::backgammonRandom(seed);
  resetBoard_override();
  for (const List<std::int32_t>& turn : savedGame) doEntireMove(array2UserMove(turn));
}

MoveStep Board::newMove() {
  clearMoveData();
  // The turn must exist before completePartMove(), which adds the first step to it.
  currMove_ = make<UserMove>();
  return completePartMove(nullptr, newMove_override());
}

MoveStep Board::chooseCell(const Ref<Cell>& cell) {
  // Only a cell offered by the previous step is accepted, and none when no turn is open.
  if (!currMove_ || !possibleCells_.contains(cell)) {
    throw RuntimeException("possibleCells doesn't contain cell! cell=" + bg::toString(cell) +
                           ", possibleCells=" + bg::toString(possibleCells_));
  }
  currMove_->addCell(cell);
  return completePartMove(cell, chooseCell_override(cell));
}

bool Board::finishedMove() {
  if (!currMove_) return false;
  if (!possibleCells_.empty()) {
    throw RuntimeException(
        "can call finishedMove only when possibleCells is empty, possibleCells.size()= " +
        std::to_string(possibleCells_.size()));
  }
  // Turns that were taken back are dropped, as the new one replaces them: with ten turns and two
  // taken back, eight stay. This comes before the reset of movedBackNum_, which would hide how
  // many to drop.
  userMoves_.resize(static_cast<std::size_t>(currMoveNum()));
  movedBackNum_ = 0;
  // Keeps the turn alive, because closeMove() clears currMove_.
  const Ref<UserMove> finished = currMove_;
  closeMove();
  return addMove(finished);
}

void Board::undoMove() {
  if (!currMove_) return;
  // Movements not yet bundled into a step are the latest, so they are reverted first and in
  // reverse order; the turn then reverts its steps.
  for (const Action& action : std::views::reverse(actions_)) action.undo();
  actions_.clear();
  currMove_->undo();
  closeMove();
}

std::int32_t Board::moveStepsNum() const {
  return static_cast<std::int32_t>(currMove_->moveSteps().size());
}

std::int32_t Board::getRandomSeed() {
  return random_.nextInt(currMoveNum());
}

GameResult Board::getGameResult() const {
  // While there are turns to go forward to, the position shown is an earlier one and counts as in
  // progress.
  return isForward() ? GameResult::inProgress() : getGameResult_override();
}

GameResult Board::winHigherScore() const {
  return GameResult::whoWin(getPlayerScore(PlayerColor::White), getPlayerScore(PlayerColor::Black));
}

std::int32_t Board::getPlayerScore(PlayerColor) const {
  return -1;
}

void Board::back() {
  if (!isBack()) throw RuntimeException("call back only when isBack()");
  // The open turn lies on top of the finished ones, so it has to be undone first.
  undoMove();
  ++movedBackNum_;
  userMoves_[static_cast<std::size_t>(currMoveNum())]->undo();
  // Stopping at a player who cannot roll would leave nothing to play, so it goes back one turn
  // further.
  if (isBack() && isPassedOver()) back();
}

void Board::backToStart() {
  while (isBack()) back();
}

Ref<const UserMove> Board::forward() {
  if (!isForward()) throw RuntimeException("call forward only when isForward()");
  undoMove();
  // Taken before movedBackNum_ changes, since that moves currMoveNum() on to the next turn.
  const Ref<UserMove> userMove = userMoves_[static_cast<std::size_t>(currMoveNum())];
  userMove->redo();
  --movedBackNum_;
  // The skipped empty turn is redone as well, but the caller gets the turn that was played.
  if (isPassedOver()) forward();
  return userMove;
}

List<std::int32_t> Board::userMove2Array(const Ref<const UserMove>& userMove) {
  auto columns = List<std::int32_t>::make();
  // Only columns are stored, and array2UserMove() reads them back in row 0, so the pair fits
  // boards with a single row.
  for (const Ref<Cell>& cell : userMove->chosenCells()) columns.add(cell->position.col);
  return columns;
}

Ref<UserMove> Board::array2UserMove(const List<std::int32_t>& columns) const {
  const auto userMove = make<UserMove>();
  for (const std::int32_t column : columns) userMove->addCell(getCell(0, column));
  return userMove;
}

bool Board::isInsideBoard(std::int32_t row, std::int32_t col) const {
  return row >= 0 && row < rows_ && col >= 0 && col < cols_;
}

const Ref<Cell>& Board::getCell(std::int32_t row, std::int32_t col) const {
  if (!isInsideBoard(row, col)) {
    throw RuntimeException("The board has no cell " + Position{row, col}.toString());
  }
  return cells_[static_cast<std::size_t>(row * cols_ + col)];
}

std::string Board::toStringWithPossibleCells(const VectorCell& cells) const {
  // Each column takes 15 characters: 14 from field() and one separator.
  const std::string line =
      "\n" + field("") + std::string(static_cast<std::size_t>(15 * cols_), '-');
  std::string text = "Score " + std::to_string(getPlayerScore(PlayerColor::White)) + " vs. " +
                     std::to_string(getPlayerScore(PlayerColor::Black)) + "\n" + field("") + " ";
  for (std::int32_t col = 0; col < cols_; ++col) text += field(std::to_string(col)) + " ";
  text += line;
  for (std::int32_t row = 0; row < rows_; ++row) {
    text += "\n" + field(std::to_string(row)) + "|";
    for (std::int32_t col = 0; col < cols_; ++col) {
      const Ref<Cell>& cell = getCell(row, col);
      const std::ptrdiff_t index = cells.indexOf(cell);
      // A possible cell is marked with its index in the given list, such as "*0 " for the first.
      const std::string mark = index < 0 ? "" : "*" + std::to_string(index) + " ";
      text += field(mark + cell->content()) + "|";
    }
    text += line;
  }
  return text;
}

void Board::doEntireMove_override(const UserMove&) {}

VectorCell Board::chooseCell_override(const Ref<Cell>&) {
  return VectorCell::make();
}

const Ref<Piece>& Board::createPiece(PlayerColor color) {
  allPieces_.add(make<Piece>(color, static_cast<std::int32_t>(allPieces_.size())));
  return allPieces_.last();
}

void Board::movePiece(const Ref<Piece>& piece, const Ref<Cell>& target) {
  // The source cell is recorded before the move, so that the action can be undone.
  const Action action{piece->getCell(), target, piece};
  action.perform();
  actions_.push_back(action);
}

MoveStep Board::completePartMove(const Ref<Cell>& cell, VectorCell possibleCells) {
  if (existsDuplicates(possibleCells)) {
    throw RuntimeException("possibleCells.existsDuplicates, possibleCells=" +
                           bg::toString(possibleCells));
  }
  possibleCells_ = possibleCells.freeze();
  // The exchange empties actions_, so each movement belongs to just one step.
  const MoveStep step{cell, possibleCells_, VectorAction(std::exchange(actions_, {}))};
  currMove_->addStep(step);
  return step;
}

/// A refused turn leaves the board unchanged.
void Board::doEntireMove(const Ref<UserMove>& userMove) {
  // Set before the rules run, because completePartMove() adds its steps to currMove_.
  currMove_ = userMove;
  try {
    if (userMove->size() > 0) doEntireMove_override(*userMove);
  } catch (...) {
    undoMove();
    throw;
  }
  closeMove();
  addMove(userMove);
}

void Board::closeMove() {
  currMove_ = nullptr;
  possibleCells_ = nullptr;
  clearMoveData();
}

/// A player who cannot roll is skipped with an empty turn.
bool Board::addMove(const Ref<UserMove>& userMove) {
  userMoves_.push_back(userMove);
  // Asked after the turn is stored, so it concerns the player who moves next.
  if (!isPassedOver()) return false;
  userMoves_.push_back(make<UserMove>());
  // Two skipped turns in a row are treated as an error, not as another pass.
  if (isPassedOver()) {
    throw RuntimeException(
        "advanceEmptyMove can be only if not already advances ! didAdvanceAnotherMove= true");
  }
  return true;
}

bool Board::isPassedOver() const {
  // The result is tested first, so a finished game gets no empty turn added.
  return getGameResult().isInProgress() && !isSeedCurrentlyNeeded();
}

}  // namespace bg

/*
 * Carries a turn from pointer events to the engine. A press chooses a source and puts its piece on
 * the drag layer; the release chooses a target or takes the source back, and a frame listener ends
 * drags whose release the board does not hear. The piece in hand and the engine's selected source
 * belong together, so they are set and cleared as a pair. A complete turn is committed at once,
 * or, where there is a Done button, by that button or its countdown.
 */
#include "match/board/move_input.h"

#include "app/edition/environment.h"
#include "match/board/board_buttons.h"
#include "match/board/board_container.h"
#include "match/board/choose_cell.h"
#include "match/board/ftue.h"
#include "match/board/move_event.h"
#include "runtime/display/display_event.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

/// On phones a piece that is dragged out of this area is put back.
constexpr Rect DRAG_AREA{-340, -230, 680, 500};

}  // namespace

MoveInput::MoveInput(BoardContainer& board, Ref<BoardAnalyzer> analyzer,
                     Ref<BoardPosition> position, Ref<BoardButtons> buttons)
    : board_(&board),
      logic_(board.logic()),
      analyzer_(std::move(analyzer)),
      position_(std::move(position)),
      buttons_(std::move(buttons)),
      possibleCellsMap_(make<PossibleCells>(logic_)) {
  board.listen(PointerEvent::DOWN, {this, &MoveInput::pressed});
  board.listen(PointerEvent::UP, {this, &MoveInput::released});
  board.listen(PointerEvent::MOVE, {this, &MoveInput::hovered});
  buttons_->undoBtn->listen(PointerEvent::CLICK, {this, &MoveInput::undo});
  if (buttons_->doneBtn) buttons_->doneBtn->listen(PointerEvent::CLICK, {this, &MoveInput::done});
}

void MoveInput::cancelDrag() {
  if (!pieceDragger_) return;
  // The engine goes back first, so that the refresh below finds the piece on its source again.
  analyzer_->undoOneStep();
  releasePiece();
  position_->updatePieces();
  position_->deactivateAllCells();
}

void MoveInput::dispose() {
  cancelDrag();
  possibleCellsMap_->dispose();
}

void MoveInput::pressed(const PointerEvent& event) {
  const Ref<BoardContainer> board = board_.lock();
  if (!board->isMyTurn()) return;
  // With a piece in hand the engine expects a target, so a second press must not choose another
  // cell.
  if (pieceDragger_) return;
  if (const Ref<Cell> source = availableCell(event)) {
    if (!tryChooseCell(*logic_, source, "#4")) return;
    pick(source, event.place);
    finishedMovePiece();
  }
  // A press beside the available cells gets here too and closes the tips.
  FTUE::closeMoveTips(*board);
}

void MoveInput::released(const PointerEvent& event) {
  if (!board_.lock()->isMyTurn()) return;
  const Input& input = Input::current();
  // The second tap of a slow double one must not move another piece. The third may, or who taps on
  // and on would never move one.
  const bool isDoubleTap = input.isSecondTap() && input.lastPress() - t_piecePlaced_ <= TAP_PAUSE;
  const bool canBeSlow = !input.hasMoved() && !isDoubleTap;
  const bool isTap = input.pressTime() < (canBeSlow ? SLOW_TAP_TIME : TAP_TIME) &&
                     World::now() - t_piecePlaced_ > TAP_PAUSE;
  // Noted before the check for a piece in hand, so a tap that moves nothing also starts the pause.
  if (isTap) t_piecePlaced_ = World::now();
  if (!pieceDragger_) return;

  const Ref<CellGraphics> target = position_->targetAt(event.place);
  if (isTap) {
    // The press has already chosen the source, so the first possible cell is a target. A tap takes
    // it whatever lies under the pointer.
    placePiece(Ref<Cell>(logic_->getPossibleCells()[0]), "#3");
  } else if (target) {
    placePiece(position_->getCell(*target), "#5");
  } else {
    dropPiece();
  }
  finishedMovePiece();
}

void MoveInput::hovered(const PointerEvent& event) {
  const Ref<BoardContainer> board = board_.lock();
  if (pieceDragger_ || !board->takesMoves()) return;
  const VectorCell sources = logic_->getPossibleCells();
  const Ref<Cell> cell = availableCell(event);
  const bool isSource = cell && sources && sources.contains(cell);
  // Over a source the hints are that source's targets, looked up in the map that calcPossibleCells
  // fills. Anywhere else they are all the sources.
  position_->setPossibleCells(isSource ? possibleCellsMap_->getPossibleCells(cell) : sources);
}

/// Runs in every frame while a piece is in hand. The board hears neither of a release outside
/// itself nor of a lost pointer.
void MoveInput::watchDrag() {
  if (!pieceDragger_) return;
  const Input& input = Input::current();
  pieceDragger_->moveTo(position_->dragLayer->globalToLocal(input.place()));
  // Only phones end a drag by position. Elsewhere the piece stays in hand until the pointer is
  // released.
  const bool hasLeft = Environment::isPhone() && !DRAG_AREA.contains(pieceDragger_->place());
  if (input.isPressed() && !hasLeft) return;
  dropPiece();
  finishedMovePiece();
}

void MoveInput::undo() {
  if (!logic_->getCurrentMove()) return;
  // The recalculation below requires that no source is selected, so a piece in hand goes back
  // before the last step is undone.
  cancelDrag();
  // A countdown left running would call done and commit the turn while the player is changing it.
  buttons_->stopCountdown();
  buttons_->showDone(false);
  analyzer_->undoLastStep();
  position_->updatePieces();
  calcPossibleCells();
  const Ref<BoardContainer> board = board_.lock();
  board->showPossibleCells();
  board->updateDiceRings();
  position_->updatePipCount();
  if (analyzer_->isFirstMove()) buttons_->undoBtn->setVisible(false);
}

void MoveInput::done() {
  // Both the click and the countdown lead here. Stopping the countdown keeps a click from being
  // followed by a second commit.
  buttons_->stopCountdown();
  buttons_->doneBtn->setEnabled(false);
  buttons_->showDone(false);
  buttons_->undoBtn->setVisible(false);
  commitTurn();
}

void MoveInput::pick(const Ref<Cell>& source, Point onStage) {
  pieceDragger_ = position_->getPieceGraphics(source->peek());
  position_->dragLayer->add(pieceDragger_);
  pieceDragger_->moveTo(position_->dragLayer->globalToLocal(onStage));
  Input::current().drag(pieceDragger_);
  position_->dragLayer->listen(DisplayEvent::FRAME, {this, &MoveInput::watchDrag});
}

void MoveInput::placePiece(const Ref<Cell>& target, const char* tag) {
  // A refused target leaves the source selected, and dropPiece takes that selection back.
  if (!tryChooseCell(*logic_, target, tag)) return dropPiece();
  releasePiece();
  updateUndoButton();
  calcPossibleCells();
}

/// Puts the piece in hand back on its source.
void MoveInput::dropPiece() {
  cancelDrag();
  updateUndoButton();
  FTUE::showMoveTipAgain();
}

void MoveInput::releasePiece() {
  position_->dragLayer->unlisten(DisplayEvent::FRAME, {this, &MoveInput::watchDrag});
  // The input may no longer be dragging this piece, and then there is nothing of ours to drop.
  if (Input::current().dragged() == pieceDragger_) Input::current().drop();
  // pieceDragger_ is what the handlers test for a piece in hand, so it is emptied here, after the
  // comparison above has used it.
  position_->piecesLayer->add(std::exchange(pieceDragger_, nullptr));
}

/// Follows every pick, tap, drop and put-back.
void MoveInput::finishedMovePiece() {
  const Ref<BoardContainer> board = board_.lock();
  position_->updatePieces();
  if (!logic_->isFinalMove()) {
    board->showPossibleCells();
    board->updateDiceRings();
    // A pick also ends up in this method, but raises no event because its piece is still in hand.
    if (!pieceDragger_) board->dispatch(Event(BoardContainer::MOVE_PIECE));
  } else if (buttons_->doneBtn) {
    position_->deactivateAllCells();
    board->clearDiceRings();
    buttons_->startCountdown({this, &MoveInput::done});
  } else {
    commitTurn();
  }
  if (!pieceDragger_) BoardPosition::playPieceSound();
  position_->updatePipCount();
}

void MoveInput::commitTurn() {
  const Ref<BoardContainer> board = board_.lock();
  // The columns are read from the open move, so the event goes out before finishedMove closes the
  // turn.
  board->dispatch(MoveEvent(MoveEvent::FINISHED, Board::userMove2Array(logic_->getCurrentMove())));
  logic_->finishedMove();
  position_->deactivateAllCells();
  board->clearDiceRings();
}

void MoveInput::updateUndoButton() {
  if (FTUE::isGuiding() || buttons_->rollBtn->visible()) return;
  const bool hasChoice = logic_->getCurrentMove()->size() > 0;
  const bool isComplete = logic_->isFinalMove();
  // Without a Done button a complete turn is committed straight away, so Undo is offered only
  // while the turn is incomplete.
  buttons_->undoBtn->setVisible(hasChoice && (!isComplete || buttons_->doneBtn));
  buttons_->showDone(isComplete);
}

Ref<Cell> MoveInput::availableCell(const PointerEvent& event) const {
  const auto cell = event.target().as<CellGraphics>();
  return cell && cell->isAvailable() ? position_->getCell(*cell) : nullptr;
}

}  // namespace bg

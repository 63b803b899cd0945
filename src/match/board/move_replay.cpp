/*
 * Replays a list of columns as source and target choices on the engine, with one fade for each.
 * The end of a fade calls next again, so the queue is worked off over many frames. Once it is
 * empty the turn is committed and the caller is told. Starting again first stops the replay that
 * is running.
 */
#include "match/board/move_replay.h"

#include "match/board/choose_cell.h"
#include "runtime/tween/tween.h"

#include <utility>

namespace bg {

namespace {
constexpr double PIECE_FADE_SECONDS = 0.4;
}

MoveReplay::MoveReplay(Ref<BackGammonBoard> logic, Ref<BoardPosition> position)
    : logic_(std::move(logic)), position_(std::move(position)) {}

void MoveReplay::start(const List<std::int32_t>& columns, const Callback<>& onComplete) {
  stop();
  columns_.assign(columns.begin(), columns.end());
  onComplete_ = onComplete;
  isActive_ = true;
  next();
}

void MoveReplay::next() {
  while (!columns_.empty()) {
    const std::int32_t column = columns_.front();
    columns_.pop_front();
    const Ref<Cell> cell = logic_->isInsideBoard(0, column) ? logic_->getCell2(column) : nullptr;
    if (!tryChooseCell(*logic_, cell, "#7")) continue;
    position_->updatePipCount();
    position_->updatePieces();

    const Ref<PieceGraphics> piece = position_->getPieceGraphics(cell->peek());
    if (!piece) continue;
    piece->toTop();
    // For columns 24 and 18, the choice of 24 leaves a source selected and the piece fades out;
    // the choice of 18 clears the selection and it fades in.
    const bool isTarget = !logic_->currBgMove()->selectedCell;
    if (isTarget) BoardPosition::playPieceSound();
    fading_ = tween(piece, {.alpha = isTarget ? 1 : 0}, PIECE_FADE_SECONDS,
                    {.ease = ease::quadOut, .complete = {this, &MoveReplay::next}});
    return;
  }
  commit();
}

void MoveReplay::commit() {
  // Skipped columns leave the turn incomplete. The engine's first choices fill it, so that the
  // match can go on.
  while (logic_->getCurrentMove() && !logic_->isFinalMove()) {
    logic_->chooseCell(Ref<Cell>(logic_->getPossibleCells()[0]));
  }
  logic_->finishedMove();
  stop();
  position_->updatePipCount();
  position_->updatePieces();
  // The handler leaves the member before it runs, so it can start another replay with a handler of
  // its own.
  std::exchange(onComplete_, {})();
}

void MoveReplay::stop() {
  fading_.cancel();
  columns_.clear();
  isActive_ = false;
  // A cancelled fade would otherwise leave its piece partly transparent.
  for (const Ref<PieceGraphics>& piece : position_->allPieces()) piece->setAlpha(1);
}

}  // namespace bg

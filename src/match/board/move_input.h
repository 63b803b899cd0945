#pragma once

#include "match/board/board_position.h"
#include "rules/board_analyzer.h"
#include "rules/turns/possible_cells.h"
#include "runtime/display/pointer_event.h"

#include <cstdint>

namespace bg {

class BoardButtons;
class BoardContainer;

/// Turns the player's presses, drags and taps, and Undo and Done, into choices on the engine's open
/// turn. It raises its events on the board, which owns it.
class MoveInput final : public Object {
 public:
  /// A release this soon after the press is a tap, in milliseconds...
  static constexpr std::int64_t TAP_TIME = 200;
  /// ...or this soon, if the finger has rested: many people tap slowly...
  static constexpr std::int64_t SLOW_TAP_TIME = 500;
  /// ...unless the previous tap was no longer ago than this.
  static constexpr std::int64_t TAP_PAUSE = 400;

  MoveInput(BoardContainer& board, Ref<BoardAnalyzer> analyzer, Ref<BoardPosition> position,
            Ref<BoardButtons> buttons);

  /// Finds the targets of every source for the hover hints. No source may be selected.
  void calcPossibleCells() { possibleCellsMap_->calc(); }
  /// Puts the piece in hand, if there is one, back on its source without raising an event.
  void cancelDrag();
  void dispose();

 private:
  void pressed(const PointerEvent& event);
  void released(const PointerEvent& event);
  void hovered(const PointerEvent& event);
  void watchDrag();
  void undo();
  void done();

  void pick(const Ref<Cell>& source, Point onStage);
  void placePiece(const Ref<Cell>& target, const char* tag);
  void dropPiece();
  void releasePiece();
  void finishedMovePiece();
  void commitTurn();
  void updateUndoButton();
  /// The engine's cell that a pointer event is on; null unless that cell is available.
  Ref<Cell> availableCell(const PointerEvent& event) const;

  const Weak<BoardContainer> board_;
  const Ref<BackGammonBoard> logic_;
  const Ref<BoardAnalyzer> analyzer_;
  const Ref<BoardPosition> position_;
  const Ref<BoardButtons> buttons_;
  const Ref<PossibleCells> possibleCellsMap_;

  Ref<PieceGraphics> pieceDragger_;  // the piece in hand
  std::int64_t t_piecePlaced_ = 0;   // when the last tap ended
};

}  // namespace bg

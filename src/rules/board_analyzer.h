#pragma once

#include "rules/back_gammon_board.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <vector>

namespace bg {

/// Answers questions about the open turn of a board and takes choices back.
class BoardAnalyzer : public Object {
 public:
  explicit BoardAnalyzer(Ref<BackGammonBoard> logic) : logic_(std::move(logic)) {}

  /// Whether every way to play the turn ends in the same position. Leaves the turn freshly opened.
  bool isOneOptionLeft();
  /// The columns of the first way found by the last search.
  const List<std::int32_t>& getMoves() const { return finalMoves_; }

  /// Takes back the last chosen cell, or the last source with its target.
  void undoOneStep();
  void undoLastStep();
  bool isFirstMove() const { return logic_->getCurrentMove()->size() <= 1; }

  /// Whether the halves of a move of two pieces can be swapped. Leaves no turn open.
  bool canScrambleMove(const List<std::int32_t>& move);

  /// The points on which a colour can enter, whatever the dice; null when there are none.
  VectorCell getPossibleCellsFromBar(bool isWhite) const;
  std::int32_t getHomePiecesCount(bool isWhite) const;
  std::int32_t getLastPiecePosition(bool isWhite) const;
  bool canMoveFromBar(PlayerColor color) const { return logic_->canMoveFromBar(color); }
  static PlayerColor getPlayerColor(bool isWhite);

 private:
  /// Reopens the turn and replays all but its last choices.
  void rebuildWithout(std::int32_t lastCells);
  BoardState play(const List<std::int32_t>& move);

  Ref<BackGammonBoard> logic_;
  List<std::int32_t> finalMoves_ = List<std::int32_t>::make();
};

}  // namespace bg

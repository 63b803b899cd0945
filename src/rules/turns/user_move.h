#pragma once

#include "rules/position/cell.h"
#include "rules/position/piece.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string>
#include <vector>

namespace bg {

/// One move of one piece, which can be undone and redone.
struct Action {
  Ref<Cell> src;     ///< null: the piece was not on the board
  Ref<Cell> target;  ///< null: the piece left the board
  Ref<Piece> piece;

  void perform() const;
  void undo() const;
  std::string toString() const;
  friend bool operator==(const Action&, const Action&) = default;
};

using VectorAction = List<Action>;

/// One choice within a turn, and what it did.
struct MoveStep {
  Ref<Cell> previousCell;    ///< the cell chosen; null for the step that opens the turn
  VectorCell possibleCells;  ///< what may be chosen next
  VectorAction actions;

  bool isFinalMove() const { return possibleCells.empty(); }
};

/// One turn.
class UserMove : public Object {
 public:
  /// The cells chosen: source, target, source, target, ...
  const VectorCell& chosenCells() const { return chosenCells_; }
  std::int32_t size() const { return static_cast<std::int32_t>(chosenCells_.size()); }
  const Ref<Cell>& chosenCell(std::int32_t i) const {
    return chosenCells_[static_cast<std::size_t>(i)];
  }
  const std::vector<MoveStep>& moveSteps() const { return moveSteps_; }
  std::string toString() const { return bg::toString(chosenCells_); }

  /// Choosing the selected source again deselects it.
  void addCell(const Ref<Cell>& cell);
  void addStep(MoveStep step) { moveSteps_.push_back(std::move(step)); }

  void undo() const;
  void redo() const;

 private:
  VectorCell chosenCells_ = VectorCell::make();
  std::vector<MoveStep> moveSteps_;
};

}  // namespace bg

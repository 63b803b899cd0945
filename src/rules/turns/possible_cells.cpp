/*
 * Selects each source on the board in turn and stores the targets offered, so that later lookups
 * need no board.
 */
#include "rules/turns/possible_cells.h"

namespace bg {

void PossibleCells::calc() {
  cells_.clear();
  const VectorCell sources = logic_->getPossibleCells();
  for (const Ref<Cell>& source : sources) {
    cells_[source] = logic_->chooseCell(source).possibleCells;
    // Choosing the source again deselects it, so the next one counts as a source.
    logic_->chooseCell(source);
  }
}

VectorCell PossibleCells::getPossibleCells(const Ref<Cell>& cell) const {
  const auto found = cells_.find(cell);
  return found == cells_.end() ? nullptr : found->second;
}

void PossibleCells::dispose() {
  logic_ = nullptr;
  cells_.clear();
}

}  // namespace bg

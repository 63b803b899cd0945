/*
 * Moves a piece so that its own link and the cells' contents agree.
 */
#include "rules/position/piece.h"

#include "rules/position/cell.h"
#include "rules/runtime_exception.h"

namespace bg {

void Piece::moveToWithoutRecord(const Ref<Cell>& target) {
  const Ref<Cell> cell = getCell();
  if (target == cell) {
    throw RuntimeException("moveToWithoutRecord cell must be diffener than target! cell=" +
                           bg::toString(cell) + ", target=" + bg::toString(target));
  }
  // A piece that is off the board has no cell to leave.
  if (cell) cell->remove(this);
  cell_ = target;
  if (target) target->addPiece(this);
}

}  // namespace bg

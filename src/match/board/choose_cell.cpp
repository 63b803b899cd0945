/*
 * Guards the engine's choice of a cell, so that input which no longer fits the turn is refused and
 * logged.
 */
#include "match/board/choose_cell.h"

#include "framework/logs/logger.h"

namespace bg {

namespace {
const PerWorld<Logger> chooseCellLog{"BoardContainer", 100};
}

bool tryChooseCell(BackGammonBoard& logic, const Ref<Cell>& cell, const char* tag) {
  const VectorCell possible = logic.getPossibleCells();
  // A null list means that nothing can be chosen.
  if (!possible || !possible.contains(cell)) {
    chooseCellLog->debug(tag, ": Can't choose cell!, cell=", toString(cell),
                         ", possibleCells=", toString(possible));
    return false;
  }
  logic.chooseCell(cell);
  return true;
}

}  // namespace bg

/*
 * Copies a board's position into plain numbers that can still be compared after the board has
 * changed.
 */
#include "rules/position/board_state.h"

#include "rules/back_gammon_board.h"

namespace bg {

BoardState BoardState::createFromLogic(const BackGammonBoard& board) {
  BoardState state;
  for (std::int32_t i = 0; i < 24; ++i) {
    const Ref<Cell>& cell = board.getCell2(i + 2);
    // Index 0 is column 2. Three black pieces give -3; both colours on one point would cancel out.
    state.points[static_cast<std::size_t>(i)] =
        cell->sizeOfColor(PlayerColor::White) - cell->sizeOfColor(PlayerColor::Black);
  }
  state.blackOff = board.getCell2(0)->size();
  state.whiteBar = board.getCell2(1)->size();
  state.blackBar = board.getCell2(26)->size();
  state.whiteOff = board.getCell2(27)->size();
  return state;
}

}  // namespace bg

#pragma once

#include "framework/records/qdrjson.h"
#include "rules/back_gammon_board.h"
#include "tests/support/world_test.h"

#include <fstream>
#include <string>
#include <vector>

namespace bg {

/// Boards in given positions, and files of cases with one JSON object a line.
class RulesTest : public WorldTest {
 protected:
  using Columns = List<std::int32_t>;

  static std::vector<Value> readCases(const std::string& name) {
    std::ifstream file("tests/rules/" + name);
    std::vector<Value> cases;
    for (std::string line; std::getline(file, line);) cases.push_back(QDRJSON::parse(line));
    EXPECT_FALSE(cases.empty()) << name;
    return cases;
  }

  /// The position from which every match starts.
  static BoardState standard() {
    return {.points = {2, 0, 0, 0, 0, -5, 0, -3, 0, 0, 0, 5, -5, 0, 0, 0, 3, 0, 5, 0, 0, 0, 0, -2}};
  }

  /// From 28 signed counts by column, White's above 0.
  static BoardState stateOf(const Columns& position) {
    BoardState state;
    std::copy_n(position.begin() + 2, 24, state.points.begin());
    state.whiteBar = position[1];
    state.blackBar = -position[26];
    state.whiteOff = position[27];
    state.blackOff = -position[0];
    return state;
  }

  static Columns columnsOf(const VectorCell& cells) {
    Columns columns = Columns::make();
    for (const Ref<Cell>& cell : cells) columns.add(cell->position.col);
    return columns;
  }

  static VectorCell choose(const Ref<BackGammonBoard>& board, const Columns& columns) {
    for (const std::int32_t column : columns) board->chooseCell(board->getCell2(column));
    return board->getPossibleCells();
  }

  /// Column and height of every piece, by its id.
  static std::vector<std::pair<std::int32_t, std::int32_t>> placesOf(
      const Ref<BackGammonBoard>& board) {
    std::vector<std::pair<std::int32_t, std::int32_t>> places;
    for (const Ref<Piece>& piece : board->getPieces()) {
      const Ref<Cell> cell = piece->getCell();
      places.emplace_back(cell->position.col, cell->positionOfPiece(piece));
    }
    return places;
  }
};

}  // namespace bg

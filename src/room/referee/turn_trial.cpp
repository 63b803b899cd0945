/*
 * Plays a turn on the engine column by column, either to check a given one or to make up a random
 * one. Both ways open a fresh turn first and another one at the end, so trials leave no choices
 * behind. legalTurnIn turns an entry into columns and hands them to isLegal.
 */
#include "room/referee/turn_trial.h"

#include "room/referee/referee.h"
#include "rules/back_gammon_board.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::TurnTrial {

namespace {

/// Four steps of a double.
constexpr std::size_t MAX_COLUMNS = 8;

void restart(BackGammonBoard& logic) {
  logic.undoMove();
  logic.newMove();
}

bool tryToChoose(BackGammonBoard& logic, std::int32_t column) {
  // Must come before getCell2, since columns can come from an entry and may be any number.
  if (!logic.isInsideBoard(0, column)) return false;
  const Ref<Cell>& cell = logic.getCell2(column);
  if (!logic.getPossibleCells().contains(cell)) return false;
  logic.chooseCell(cell);
  return true;
}

}  // namespace

bool isLegal(BackGammonBoard& logic, const List<std::int32_t>& columns) {
  restart(logic);
  const auto choose = [&](std::int32_t column) { return tryToChoose(logic, column); };
  // all_of stops at the first refused choice. An empty list passes it, so it is legal only if the
  // engine calls the fresh turn final.
  const bool isComplete = columns.size() <= MAX_COLUMNS &&
                          std::all_of(columns.begin(), columns.end(), choose) &&
                          logic.isFinalMove();
  restart(logic);
  return isComplete;
}

std::optional<List<std::int32_t>> legalTurnIn(BackGammonBoard& logic, const Value& entry) {
  if (entry.kind() != Value::Kind::List) return {};
  auto columns = List<std::int32_t>::make();
  // What is not a whole number becomes -1, a column meant to fail the trial.
  for (const Value& column : entry.as<List<Value>>()) columns.add(wholeNumber(column).value_or(-1));
  if (!isLegal(logic, columns)) return {};
  return columns;
}

List<std::int32_t> randomTurn(BackGammonBoard& logic) {
  restart(logic);
  while (!logic.isFinalMove()) {
    // Read again in each round, because a choice changes which cells are possible.
    const VectorCell cells = logic.getPossibleCells();
    const std::int32_t choice =
        World::current().random().below(static_cast<std::int32_t>(cells.size()));
    logic.chooseCell(cells[static_cast<std::size_t>(choice)]);
  }
  // Must be read before the restart, which undoes the move.
  const List<std::int32_t> columns = Board::userMove2Array(logic.getCurrentMove());
  restart(logic);
  return columns;
}

}  // namespace bg::TurnTrial

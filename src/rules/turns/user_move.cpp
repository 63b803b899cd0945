/*
 * Records a turn as the chosen cells and the actions they caused, and replays those actions in
 * both directions. Each action first checks that its piece stands where the replay expects it, so
 * undo must run strictly backwards and redo forwards.
 */
#include "rules/turns/user_move.h"

#include "rules/runtime_exception.h"

#include <ranges>

namespace bg {

namespace {

void move(const Action& action, const Ref<Cell>& from, const Ref<Cell>& to) {
  if (action.piece->getCell() != from) {
    throw RuntimeException("The piece is elsewhere: " + action.toString());
  }
  action.piece->moveToWithoutRecord(to);
}

}  // namespace

void Action::perform() const {
  move(*this, src, target);
}

void Action::undo() const {
  move(*this, target, src);
}

std::string Action::toString() const {
  return piece->toString() + ": " + (src ? src->position.toString() : "X") + "->" +
         (target ? target->position.toString() : "X");
}

void UserMove::addCell(const Ref<Cell>& cell) {
  // An odd size means that a source is waiting; its column, chosen again, removes it, so 5, 8, 5,
  // 5 ends as 5, 8.
  const bool isSelected =
      size() % 2 == 1 && chosenCells_.last()->position.col == cell->position.col;
  if (isSelected) {
    chosenCells_.edit().pop_back();
  } else {
    chosenCells_.add(cell);
  }
}

void UserMove::undo() const {
  for (const MoveStep& step : std::views::reverse(moveSteps_)) {
    for (const Action& action : std::views::reverse(step.actions.items())) action.undo();
  }
}

void UserMove::redo() const {
  for (const MoveStep& step : moveSteps_) {
    for (const Action& action : step.actions) action.perform();
  }
}

}  // namespace bg

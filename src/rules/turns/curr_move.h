#pragma once

#include "rules/dice/dices.h"
#include "rules/position/cell.h"
#include "runtime/core/object.h"

namespace bg {

/// The dice of the open turn, and the source that waits for its target.
class CurrMove : public Object, public TurnDice {
 public:
  using TurnDice::TurnDice;

  Ref<Cell> selectedCell;  ///< null: a source is to be chosen next
};

}  // namespace bg

/*
 * Decodes a roll and counts down the dice a turn has left, with the duty to use both dice or the
 * bigger one fixed once, from the position at the start.
 */
#include "rules/dice/dices.h"

#include "rules/position/side.h"
#include "runtime/core/error.h"

#include <algorithm>

namespace bg {

// The outcome is read as two base-6 digits: 23 gives 3 and 5, hence the roll 6-4.
Dices::Dices(std::int32_t value)
    : biggerDice(1 + std::max(value / 6, value % 6)),
      smallerDice(1 + std::min(value / 6, value % 6)) {}

TurnDice::TurnDice(const Side& side, Dices roll) : dices(roll) {
  if (dices.isDouble()) return;
  mustUseBothDice = side.canUseEntireDice(dices);
  mustUseBigDice = !mustUseBothDice && side.canUse(dices.biggerDice);
}

std::int32_t TurnDice::numOfDistinctMovesLeft() const {
  if (dices.isDouble()) return doubleRemain_ > 0 ? 1 : 0;
  return dice1Remain_ + dice2Remain_;
}

std::int32_t TurnDice::getMove(std::int32_t i) const {
  if (i < 0 || i >= numOfDistinctMovesLeft()) {
    throw Error("No die " + std::to_string(i) + " is left of " + dices.toString());
  }
  // Once the bigger die is used, index 0 means the smaller one.
  return i == 0 && dice1Remain_ > 0 ? dices.biggerDice : dices.smallerDice;
}

void TurnDice::madeMove(std::int32_t die) {
  std::int32_t& remain = dices.isDouble()          ? doubleRemain_
                         : die == dices.biggerDice ? dice1Remain_
                                                   : dice2Remain_;
  // A foreign value also lands on one of the counters above, so it must be rejected before the
  // decrement.
  const bool isOurs = die == dices.biggerDice || die == dices.smallerDice;
  if (!isOurs || remain == 0) {
    throw Error("No " + std::to_string(die) + " is left of " + dices.toString());
  }
  --remain;
}

}  // namespace bg

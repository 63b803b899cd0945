/*
 * Applies the rules of a turn on top of the landings that Side finds. legalTarget joins the two:
 * Side gives the place, and isMoveLegal applies the duties to use both dice or the bigger one.
 * findMoves lists the choices; step and move play them one die at a time, updating dice and side
 * together so that the next die is judged from the new position.
 */
#include "rules/turns/turn.h"

#include "runtime/core/error.h"

#include <algorithm>

namespace bg {

std::vector<std::int32_t> Turn::availableMoves() const {
  std::vector<std::int32_t> sources;
  for (std::int32_t column = 1; column <= 26; ++column) {
    // For Black, columns 1 to 26 give places 26 down to 1. The range includes the bars of both
    // colours.
    const std::int32_t place = side.color.ithPosition(column);
    if (side.count(place) > 0 && canMove(place)) sources.push_back(place);
  }
  return sources;
}

std::vector<std::int32_t> Turn::findMoves(std::int32_t source) const {
  std::vector<std::int32_t> targets;
  for (std::int32_t i = 0; i < dice.numOfDistinctMovesLeft(); ++i) {
    const std::int32_t target = legalTarget(source, dice.getMove(i));
    // Both dice can bear off the same piece: 6 and 5 both take a farthest piece on 23 to the tray,
    // which is offered once.
    const bool isNew = targets.empty() || targets.back() != target;
    if (target != Side::NOWHERE && isNew) targets.push_back(target);
  }
  if (canGoOn(targets)) addCombinedMoves(source, targets);
  return targets;
}

std::int32_t Turn::step(std::int32_t from, std::int32_t target) {
  const std::int32_t die = nextDie(from, target);
  const std::int32_t next = side.target(from, die);
  dice.madeMove(die);
  side.move(from, next);
  return next;
}

void Turn::move(std::int32_t from, std::int32_t target) {
  while (from != target) from = step(from, target);
}

std::int32_t Turn::legalTarget(std::int32_t from, std::int32_t die) const {
  const std::int32_t target = side.target(from, die);
  return target != Side::NOWHERE && isMoveLegal(from, target, die) ? target : Side::NOWHERE;
}

bool Turn::isMoveLegal(std::int32_t from, std::int32_t target, std::int32_t die) const {
  const Dices& dices = dice.dices;
  if (dice.mustUseBigDice && die == dices.smallerDice) return false;
  if (!dice.mustUseBothDice || dice.numOfDistinctMovesLeft() < 2) return true;
  // With 6 and 4, the other die of a 4 is 10 - 4 = 6.
  const std::int32_t otherDie = dices.biggerDice + dices.smallerDice - die;
  return side.canUseAfter(from, target, otherDie);
}

bool Turn::canMove(std::int32_t source) const {
  for (std::int32_t i = 0; i < dice.numOfDistinctMovesLeft(); ++i) {
    if (legalTarget(source, dice.getMove(i)) != Side::NOWHERE) return true;
  }
  return false;
}

/// Whether a piece may play several dice at once. If there are two paths, a hit on either makes
/// them separate choices.
bool Turn::canGoOn(const std::vector<std::int32_t>& targets) const {
  // While a second piece waits on the bar, the one that enters cannot go on.
  if (targets.empty() || side.count(Side::BAR) > 1) return false;
  const bool isChoice = targets.size() > 1;
  return std::ranges::none_of(targets, [&](std::int32_t target) {
    return target == Side::TRAY || (isChoice && side.isBlot(target));
  });
}

/// Continues from the first target with the other die, or with the same value of a double.
void Turn::addCombinedMoves(std::int32_t source, std::vector<std::int32_t>& targets) const {
  const Dices& dices = dice.dices;
  const std::int32_t uses =
      dices.isDouble() ? dice.getDoubleRemain() : dice.numOfDistinctMovesLeft();
  Side after = side;
  std::int32_t from = source;
  std::int32_t at = targets.front();
  // at - source is the die already used: from 5 to 11 with 6 and 3, 9 - 6 leaves 3. For a double
  // of 4, 8 - 4 gives 4 again.
  const std::int32_t die = dices.biggerDice + dices.smallerDice - (at - source);
  for (std::int32_t use = 1; use < uses && at != Side::TRAY; ++use) {
    after.move(from, at);
    from = std::exchange(at, after.target(at, die));
    if (at == Side::NOWHERE) return;
    targets.push_back(at);
  }
}

/// The die that reaches the target alone; otherwise the first playable one on the way.
std::int32_t Turn::nextDie(std::int32_t from, std::int32_t target) const {
  const std::int32_t diceLeft = side.count(from) > 0 ? dice.numOfDistinctMovesLeft() : 0;
  for (std::int32_t i = 0; i < diceLeft; ++i) {
    if (side.target(from, dice.getMove(i)) == target) return dice.getMove(i);
  }
  // From 5 to 14 with 6 and 3, neither die fits alone; the first legal one is played, and the next
  // step finds the other.
  for (std::int32_t i = 0; i < diceLeft; ++i) {
    if (legalTarget(from, dice.getMove(i)) != Side::NOWHERE) return dice.getMove(i);
  }
  throw Error("No die leads from " + std::to_string(from) + " to " + std::to_string(target));
}

}  // namespace bg

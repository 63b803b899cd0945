/*
 * Copies the board into one colour's own numbering and works out there what one die or a pair of
 * dice can do. target decides each landing; canUse, canUseAfter and canUseEntireDice build on it
 * by trying places and moves. move changes the counts without checking, so its arguments should
 * come from target.
 */
#include "rules/position/side.h"

#include "rules/back_gammon_board.h"

namespace bg {

Side::Side(const BackGammonBoard& board, PlayerColor color) : color(color) {
  for (std::int32_t place = 0; place < BackGammonBoard::COLS; ++place) {
    // ithPosition is its own inverse, so it also turns a place into a board column.
    const Ref<Cell>& cell = board.getCell2(color.ithPosition(place));
    own_[index(place)] = static_cast<std::int8_t>(cell->sizeOfColor(color));
    others_[index(place)] = static_cast<std::int8_t>(cell->size() - own_[index(place)]);
  }
}

std::int32_t Side::maxBearOff() const {
  for (std::int32_t place = BAR; place <= LAST_POINT; ++place) {
    if (count(place) > 0) return 26 - place;
  }
  return 0;
}

std::int32_t Side::pipCount() const {
  std::int32_t pips = 0;
  for (std::int32_t place = BAR; place <= LAST_POINT; ++place) pips += count(place) * (26 - place);
  return pips;
}

bool Side::canEnter() const {
  for (std::int32_t die = 1; die <= 6; ++die) {
    if (canLand(BAR + die)) return true;
  }
  return false;
}

std::int32_t Side::target(std::int32_t from, std::int32_t die) const {
  if (count(BAR) > 0 && from != BAR) return NOWHERE;
  if (from + die <= LAST_POINT) return canLand(from + die) ? from + die : NOWHERE;
  const std::int32_t distance = 26 - from;
  const std::int32_t farthest = maxBearOff();
  // Here die is at least distance, as from + die exceeds 25. An exact die bears off, a larger one
  // only from the farthest place: with the farthest at 21, a 6 takes that piece off but not one on
  // 22.
  const bool canBearOff = farthest <= 6 && (die == distance || distance == farthest);
  return canBearOff ? TRAY : NOWHERE;
}

bool Side::canUse(std::int32_t die) const {
  for (std::int32_t from = BAR; from <= LAST_POINT; ++from) {
    if (count(from) > 0 && target(from, die) != NOWHERE) return true;
  }
  return false;
}

bool Side::canUseEntireDice(const Dices& dices) const {
  for (std::int32_t from = BAR; from <= LAST_POINT; ++from) {
    if (count(from) == 0) continue;
    const std::int32_t withBigger = target(from, dices.biggerDice);
    // The first move can open or spoil the second, so both orders are tried; any piece may play
    // the second die.
    if (withBigger != NOWHERE && canUseAfter(from, withBigger, dices.smallerDice)) return true;
    const std::int32_t withSmaller = target(from, dices.smallerDice);
    if (withSmaller != NOWHERE && canUseAfter(from, withSmaller, dices.biggerDice)) return true;
  }
  return false;
}

bool Side::canUseAfter(std::int32_t from, std::int32_t to, std::int32_t die) const {
  Side after = *this;
  after.move(from, to);
  return after.canUse(die);
}

void Side::move(std::int32_t from, std::int32_t to) {
  --own_[index(from)];
  ++own_[index(to)];
  if (!isBlot(to)) return;
  --others_[index(to)];
  ++others_[index(OPPONENTS_BAR)];
}

}  // namespace bg

/*
 * Places a loaded mascot beside the board and starts its clip; the own one takes the item's usual
 * coordinates, the opponent's the mirrored ones.
 */
#include "match/items/mascot.h"

#include "app/edition/environment.h"

namespace bg {

namespace {

constexpr std::int32_t DEFAULT_X = 364;  // the own mascot stands to the left
constexpr std::int32_t DEFAULT_Y = -175;

double orDefault(std::int32_t coordinate, std::int32_t otherwise) {
  // Zero means that the item sets no coordinate: an own mascot with usualCoordX 0 stands at -364,
  // one with 20 at 20.
  return coordinate != 0 ? coordinate : otherwise;
}

}  // namespace

Mascot::Mascot(bool isOwn) : VirtualItem(ItemCategory::MASCOTS, isOwn) {
  setPointerEnabled(false);
  setChildrenEnabled(false);
  setVisible(!Environment::isPhone());
}

void Mascot::onSuccess() {
  const Item& item = *getItem();
  if (isMine) {
    moveTo(orDefault(item.usualCoordX, -DEFAULT_X), orDefault(item.usualCoordY, DEFAULT_Y));
  } else {
    moveTo(orDefault(item.mirroredCoordX, DEFAULT_X), orDefault(item.mirroredCoordY, DEFAULT_Y));
    setScaleX(item.isMirrored ? -1 : 1);
  }
  getContent()->playFrom(1);
}

void Mascot::playSound() {
  if (!Environment::isPhone()) VirtualItem::playSound();
}

}  // namespace bg

/*
 * Keeps the cube's value and owner in step with its art and place. Each change of value goes
 * through `setScore`, which also announces it.
 */
#include "match/board/doubling_cube.h"

#include "match/doubling/double_event.h"
#include "runtime/art/art.h"

namespace bg {

DoublingCube::DoublingCube() : asset_(Art::create("doubling_cube")) {
  setName("game.doublingCube");
  add(asset_);
  setChildrenEnabled(false);
  init();
}

void DoublingCube::init() {
  setScore(1);
  setSide(CENTER);
}

void DoublingCube::setSide(Side side) {
  side_ = side;
  switch (side) {
    case UP:
      return moveTo(-281, -139);
    case CENTER:
      return moveTo(-290, 10);
    case DOWN:
      return moveTo(-299, 161);
  }
}

void DoublingCube::setScore(std::int32_t value) {
  score_ = value;
  asset_->stopAt("s_" + std::to_string(value));
  // The constructor's own call is silent, as the cube is not on the stage yet.
  if (stage() && dispatcher_) {
    dispatcher_->dispatch(DoubleEvent(DoubleEvent::UPDATE_DOUBLE_SCORE, value));
  }
}

void DoublingCube::double_() {
  // 32 becomes 64, and 64 stays without an announcement.
  if (score_ < MAX_SCORE) setScore(score_ * 2);
}

}  // namespace bg

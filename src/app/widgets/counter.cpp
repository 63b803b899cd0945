/*
 * Shows a count on a badge, hidden at zero or below, whose back is 11 wide up to 9 and 16 from 10
 * on.
 */
#include "app/widgets/counter.h"

namespace bg {

Counter::Counter(const Ref<Container>& asset)
    : SpriteWrapper(asset), label_(asset->child<TextField>("label")), back_(asset->child("bck")) {
  setCount(0);
}

void Counter::setCount(std::int32_t count) {
  constexpr double NARROW = 11;
  constexpr double WIDE = 16;
  count_ = count;
  label_->setText(std::to_string(count));
  setVisible(count > 0);
  back_->setWidth(count < 10 ? NARROW : WIDE);
}

}  // namespace bg

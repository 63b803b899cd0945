/*
 * Slides the one shared store in and out. isOpened_ holds the goal and isTweening_ marks a slide
 * under way: open() and fold() change the goal and start the slide, and endSlide() then fixes
 * position and visibility. setLayer() supplies yPos_, from which both resting positions derive.
 */
#include "store/items/store_container.h"

#include "app/display/display_port.h"
#include "runtime/input/input.h"
#include "runtime/tween/tween.h"
#include "runtime/world/world.h"
#include "store/items/store.h"

#include <cmath>

namespace bg {

namespace {
const PerWorld<Ref<StoreContainer>> theStoreContainer{};

/// From the start of the slide, in milliseconds.
constexpr std::int64_t REACTION_TIME = 800;

}  // namespace

Ref<StoreContainer> StoreContainer::INSTANCE() {
  if (!*theStoreContainer) *theStoreContainer = make<StoreContainer>();
  return *theStoreContainer;
}

StoreContainer::StoreContainer() {
  setName("store");
  setVisible(false);
  add(Store::INSTANCE());
  Store::INSTANCE()->getCloseBtn()->listen(PointerEvent::CLICK, {this, &StoreContainer::close});
}

/// A running slide would end at the previous screen's position.
void StoreContainer::setLayer(const Ref<Container>& layer, double yPos) {
  if (parent() != layer) layer->add(this);
  Store::INSTANCE()->fitToLobby(0);
  const Rect closeBtn = Store::INSTANCE()->getCloseBtn()->boundsIn(*this);
  setScale(DisplayPort::instance()->fittingScale({closeBtn.x, 0, closeBtn.width, 0}));
  yPos_ = std::trunc(yPos);
  cancelTweens(this);
  // Clears isTweening_ too; if it stayed set, open() and close() would keep returning at once.
  endSlide();
}

void StoreContainer::open() {
  if (isTweening_ || isOpened_) return;
  isOpened_ = true;
  openedAt_ = World::now();
  Store::INSTANCE()->loadMissingLists();
  setVisible(true);
  slide();
}

void StoreContainer::openOn(const Text& category) {
  open();
  // Runs even when open() returns early, so a store that is already open just changes its tab.
  Store::INSTANCE()->openCategory(category);
}

void StoreContainer::close() {
  if (!isTweening_) fold();
}

void StoreContainer::fold() {
  if (!isOpened_) return;
  isOpened_ = false;
  Store::INSTANCE()->close();
  slide();
}

bool StoreContainer::isSeen() const {
  // With openedAt_ at 5000, a press at 5799 gives false and one at 5800 true.
  return Input::current().earliestPress() >= openedAt_ + REACTION_TIME;
}

double StoreContainer::closedY() const {
  return yPos_ + height() + 20;
}

void StoreContainer::slide() {
  isTweening_ = true;
  // The target follows isOpened_, so callers set the flag first.
  tween(this, {.y = isOpened_ ? yPos_ : closedY()}, 0.4,
        {.complete = {this, &StoreContainer::endSlide}});
}

void StoreContainer::endSlide() {
  isTweening_ = false;
  setY(isOpened_ ? yPos_ : closedY());
  // Hiding waits until here, or the slide out could not be seen.
  setVisible(isOpened_);
}

}  // namespace bg

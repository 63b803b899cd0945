/*
 * Moves a strip of elements sideways and keeps two positions for it: `offset_`, where it rests or
 * is heading, and `place_`, what was asked for. On mobile, Input drags the strip directly between
 * press and release, and the release snaps it to a boundary. Otherwise `step` moves it by one
 * element from `offset_`. Both glide with a tween, while `moveTo` jumps; each cancels a running
 * tween first, so that only one thing moves the strip.
 */
#include "lobby/carousel/carousel.h"

#include "app/edition/environment.h"
#include "runtime/display/drawing.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "runtime/tween/tween.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace bg {

namespace {

constexpr double STEP_SECONDS = 0.6;
constexpr double SNAP_SECONDS = 0.3;
// Lower than any real limit, so `moveTo` clamps it to whatever the minimum is by then.
constexpr std::int32_t CAROUSEL_END = std::numeric_limits<std::int32_t>::min();

/// The multiple of `width` nearest to the whole part of `x`; a tie goes to the lower one.
std::int32_t nearestBoundary(double x, std::int32_t width) {
  const double whole = std::trunc(x);
  // Rounding down also works for negative x. With a width of 100, -130.7 becomes -130 between -200
  // and -100 and goes to -100; -150 is a tie and goes to -200.
  const double lower = std::floor(whole / width) * width;
  const double upper = lower + width;
  return static_cast<std::int32_t>(whole - lower > upper - whole ? upper : lower);
}

}  // namespace

void Carousel::init(std::int32_t elementWidth) {
  elementWidth_ = elementWidth;
  offset_ = 0;
  setName("carousel");
  add(dragLayer_);
  add(strip_);
  dragLayer_->setVisible(Environment::isMobile());
  if (!Environment::isMobile()) return;
  ui.on(this, PointerEvent::DOWN, {this, &Carousel::pressed});
  // Listens on the stage, so that a finger that has left the carousel still ends its drag.
  ui.on(stage(), PointerEvent::MOVE, {this, &Carousel::moved});
  ui.on(stage(), PointerEvent::UP, {this, &Carousel::released});
}

void Carousel::setDragLayerSize(double width, double height) {
  dragLayer_->setX(globalToLocal({0, 0}).x);
  dragLayer_->setArea(Rect{0, 0, width, height});
}

void Carousel::addElement(const Ref<CarouselElement>& element) {
  element->moveTo(totalElements() * elementWidth_, 0);
  elements_.push_back(element);
  strip_->add(element);
  if (Environment::isMobile()) return;
  ui.on(element, PointerEvent::OVER, {element, &CarouselElement::rollOver});
  ui.on(element, PointerEvent::OUT, {element, &CarouselElement::rollOut});
  ui.on(element, PointerEvent::CLICK, {element, &CarouselElement::click});
}

void Carousel::removeElement(const Ref<CarouselElement>& element) {
  // Done first, so that the element gets its `rollOut` and the release can no longer click it.
  if (element == pressedElement_) dropPressedElement();
  element->detach();
  std::erase(elements_, element);
}

std::int32_t Carousel::clamped(std::int32_t offset) const {
  return std::min(std::max(offset, minLimit_), maxLimit_);
}

void Carousel::setLimits(std::int32_t min, std::int32_t max) {
  minLimit_ = min;
  maxLimit_ = max;
  // This also overwrites `place_` with the old offset. To keep the same elements in view, read
  // `place` before changing the limits.
  moveTo(offset_);
}

void Carousel::moveTo(std::int32_t offset) {
  cancelTweens(strip_);
  place_ = offset;
  offset_ = clamped(offset);
  strip_->setX(offset_);
  // A step disables the children until its glide completes. The glide may just have been
  // cancelled, so they are enabled here.
  strip_->setChildrenEnabled(true);
}

void Carousel::playerMovedTo(std::int32_t offset) {
  offset_ = offset;
  // With a width of 100 and limits -500 to 0, offset -500 counts as the end. If the minimum
  // becomes -800, the strip can follow to -800. When it can move neither way, the plain offset is
  // kept.
  place_ = canMoveRight() && !canMoveLeft() ? CAROUSEL_END : offset;
}

void Carousel::step(std::int32_t distance) {
  // Counts from the target, not from where the strip is now, so quick steps add up.
  playerMovedTo(clamped(offset_ + distance));
  strip_->setChildrenEnabled(false);
  glide(STEP_SECONDS);
}

void Carousel::glide(double seconds) {
  cancelTweens(strip_);
  tween(strip_, {.x = offset_}, seconds,
        {.complete = {this, [this] { strip_->setChildrenEnabled(true); }}});
}

void Carousel::pressed(const PointerEvent& event) {
  dropPressedElement();
  const auto found = std::ranges::find_if(
      elements_, [&](const auto& element) { return element->hitArea()->hits(event.place); });
  if (found != elements_.end()) {
    pressedElement_ = *found;
    pressedElement_->rollOver();
  }
  // A further press during a drag changes the pressed element but does not start a second drag.
  if (std::exchange(isDragging_, true)) return;
  cancelTweens(strip_);
  Input::current().drag(strip_, Rect(minLimit_, 0, maxLimit_ - minLimit_, 0));
}

void Carousel::moved() {
  if (Input::current().hasMoved()) dropPressedElement();
}

/// The click comes last, because it may close the screen or move the strip.
void Carousel::released(const PointerEvent& event) {
  if (!isDragging_) return;
  // Kept in a local, because the member is cleared before the click.
  const Ref<CarouselElement> element = pressedElement_;
  const bool isSwipe = Input::current().hasMoved();
  if (isSwipe) Input::current().dropClick();
  const bool isTap = !isSwipe && element && element->hitArea()->hits(event.place);
  dropPressedElement();
  // The drag must end before the glide, or both would move the strip.
  stopDragging();
  playerMovedTo(nearestBoundary(strip_->x(), elementWidth_));
  glide(SNAP_SECONDS);
  if (isTap) element->click();
}

void Carousel::dropPressedElement() {
  if (const auto element = std::exchange(pressedElement_, nullptr)) element->rollOut();
}

void Carousel::stopDragging() {
  if (std::exchange(isDragging_, false)) Input::current().drop();
}

void Carousel::dispose() {
  ui.dispose();
  stopDragging();
  cancelTweens(strip_);
  // Cleared without a `rollOut`, since the owner may already have disposed the element.
  pressedElement_ = nullptr;
  strip_->removeAll();
  elements_.clear();
}

}  // namespace bg

/*
 * Turns pointer and key input into events for the display tree. Moves, releases and presses that
 * are not ignored go through point(), which notes the place, pulls a dragged object along and
 * tells objects that the pointer has left or reached them; the event itself follows. A release
 * over the object that was pressed makes a click, and that click opens the time in which a press
 * nearby counts as a second tap.
 */
#include "runtime/input/input.h"

#include "runtime/display/container.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

const PerWorld<Input> input{};

// A press is the second tap of a double one if it follows a click within this time and distance.
constexpr std::int64_t DOUBLE_TAP_TIME = 500;  // milliseconds
constexpr double DOUBLE_TAP_DISTANCE = 0.2;    // inches

/// A player who has clicked within this time may be tapping on.
constexpr std::int64_t TAPPING_ON_TIME = 2000;  // milliseconds

/// How far a finger may roll in a tap: in inches, but never less than this many pixels.
constexpr double TAP_DISTANCE = 0.06;
constexpr double LEAST_TAP_DISTANCE = 10;

double inPixels(double inches) {
  return inches * World::current().stage().dpi();
}

}  // namespace

Input& Input::current() {
  return *input;
}

/// Each event is a separate callback, so that an error in a listener cannot swallow the next ones.
void Input::tell(const Ref<DisplayObject>& object, Event&& event) {
  if (!object) return;
  // A listener may cause another event, so the former value comes back and the flag stays true
  // until the outermost event is over.
  const bool before = std::exchange(isDispatching_, true);
  World::current().serve([&] { object->dispatch(event); });
  isDispatching_ = before;
}

void Input::tellKey(const char* type, const KeyEvent::Key& key) {
  const Ref<DisplayObject> focus = World::current().stage().focus();
  tell(focus ? focus : Ref<DisplayObject>(&World::current().stage()), KeyEvent(type, key));
}

void Input::move(Point onStage) {
  point(onStage);
  tell(over_.lock(), PointerEvent(PointerEvent::MOVE, place_));
}

void Input::press(Point onStage) {
  lastTry_ = World::now();
  isSecondTap_ = followsClick(onStage);
  // This leaves pressed_ alone. After a click it is null, so the release that follows an ignored
  // press sends UP but no second click.
  if (isSecondTap_ && hasUncovered(*lastClick_)) return;
  point(onStage);
  pressPlace_ = onStage;
  heardPress_ = World::now();
  earliestPress_ = earliestTime();
  // point() has just measured from the previous press, so the flag can be cleared only after it.
  hasMoved_ = false;
  const Ref<DisplayObject> object = over_.lock();
  pressed_ = object;
  isPressed_ = true;
  World::current().stage().setFocus(object);
  tell(object, PointerEvent(PointerEvent::DOWN, place_));
}

void Input::release(Point onStage) {
  point(onStage);
  const Ref<DisplayObject> object = over_.lock();
  isPressed_ = false;
  tell(object, PointerEvent(PointerEvent::UP, place_));
  // Read only after UP, so that a listener's dropClick() still prevents the click.
  const Ref<DisplayObject> pressed = std::exchange(pressed_, nullptr).lock();
  if (!object || object != pressed) return;
  lastClick_ = Click{object, place_, World::now()};
  secondTapsUntil_ = World::now() + DOUBLE_TAP_TIME;
  tell(object, PointerEvent(PointerEvent::CLICK, place_));
}

std::int64_t Input::earliestTime() const {
  return time_.value_or(World::now());
}

// A press that came in and was heard at 1000, then a standstill until 4000 with an earliest time
// of 1016: that is 16 ms if the pointer is still on its target, else 3000 ms.
std::int64_t Input::pressTime() const {
  const bool isTap = over_.lock() == pressed_.lock();
  return isTap ? earliestTime() - heardPress_ : World::now() - earliestPress_;
}

double Input::calmSeconds() const {
  return static_cast<double>(World::now() - lastTry_) / 1000;
}

bool Input::followsClick(Point onStage) const {
  return lastClick_ && earliestTime() < secondTapsUntil_ &&
         distance(onStage, lastClick_->place) < inPixels(DOUBLE_TAP_DISTANCE);
}

/// Whether something else now lies where a click was.
bool Input::hasUncovered(const Click& click) {
  return World::current().stage().objectAt(click.place) != click.target.lock();
}

void Input::cameUp(const Container& shown) {
  // After a click at 1000, something shown there at 2500 makes taps second ones until 3000.
  // press() then ignores them, unless the click had hit the same object.
  if (!lastClick_ || World::now() - lastClick_->time >= TAPPING_ON_TIME) return;
  const Ref<DisplayObject> there = World::current().stage().objectAt(lastClick_->place);
  if (shown.contains(there)) secondTapsUntil_ = World::now() + DOUBLE_TAP_TIME;
}

void Input::leave() {
  isPressed_ = false;
  enter(nullptr);
}

bool Input::onButton() const {
  for (Ref<DisplayObject> object = over_.lock(); object; object = object->parent()) {
    const Ref<Container> container = object.as<Container>();
    if (container && container->handCursor()) return true;
  }
  return false;
}

void Input::point(Point onStage) {
  place_ = onStage;
  // At 160 dpi the limit is 10 pixels, since 9.6 is less; at 320 dpi it is 19.2. Once passed, it
  // stays so until the next press.
  const double limit = std::max(inPixels(TAP_DISTANCE), LEAST_TAP_DISTANCE);
  hasMoved_ = hasMoved_ || distance(pressPlace_, place_) > limit;
  // The dragged object moves first, so that objectAt() finds it at its new place.
  pull();
  enter(World::current().stage().objectAt(onStage));
}

void Input::enter(const Ref<DisplayObject>& object) {
  const Ref<DisplayObject> left = over_.lock();
  if (left == object) return;
  over_ = object;
  tell(left, PointerEvent(PointerEvent::OUT, place_));
  tell(object, PointerEvent(PointerEvent::OVER, place_));
}

void Input::drag(const Ref<DisplayObject>& object, const std::optional<Rect>& within) {
  dragged_ = object;
  within_ = within;
  // In the parent, an object at (50, 40) and a pointer at (60, 45) give (-10, -5). A pointer at
  // (100, 45) then puts the object at (90, 40).
  grip_ = object->place() - object->parent()->globalToLocal(place_);
}

void Input::pull() {
  const Ref<DisplayObject> object = dragged_.lock();
  if (!object || !object->parent()) return;
  Point place = object->parent()->globalToLocal(place_) + grip_;
  if (within_) {
    place.x = std::max(within_->x, std::min(place.x, within_->right()));
    place.y = std::max(within_->y, std::min(place.y, within_->bottom()));
  }
  object->moveTo(place);
}

void Input::keyDown(const KeyEvent::Key& key) {
  tellKey(KeyEvent::DOWN, key);
}

void Input::keyUp(const KeyEvent::Key& key) {
  tellKey(KeyEvent::UP, key);
}

void Input::type(const Text& text) {
  const auto field = World::current().stage().focus().as<TextField>();
  if (field && field->editable()) field->type(text);
}

}  // namespace bg

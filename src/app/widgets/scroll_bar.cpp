/*
 * Turns drags of a bar and clicks on its track into callbacks, on which the owner reads place()
 * and moves its content. A press starts an input drag and two temporary listeners, one for frames
 * and one for the pointer's release anywhere on the stage; letGo() undoes all three. Places are
 * distances between the near edges of bar and track.
 */
#include "app/widgets/scroll_bar.h"

#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"

#include <algorithm>
#include <iterator>

namespace bg {

void ScrollBar::listen(const Callback<>& held, const Callback<>& stepped) {
  held_ = held;
  stepped_ = stepped;
  bar_->listen(PointerEvent::DOWN, {this, &ScrollBar::pressed});
  bar_->listen(DisplayEvent::REMOVED, {this, &ScrollBar::letGo});
  track_->listen(PointerEvent::CLICK, {this, &ScrollBar::trackClicked});
}

void ScrollBar::dispose() {
  letGo();
  bar_->unlisten(PointerEvent::DOWN, {this, &ScrollBar::pressed});
  bar_->unlisten(DisplayEvent::REMOVED, {this, &ScrollBar::letGo});
  track_->unlisten(PointerEvent::CLICK, {this, &ScrollBar::trackClicked});
}

void ScrollBar::setPlace(double place) {
  // With a track of 200 and a bar of 50, asking for 180 gives 150. A bar longer than its track has
  // a negative room, and the outer max then gives 0. Moving by the difference also suits art whose
  // origin is not at its edge.
  const double shift = std::max(0.0, std::min(place, room())) - this->place();
  isVertical_ ? bar_->setY(bar_->y() + shift) : bar_->setX(bar_->x() + shift);
}

void ScrollBar::setVisible(bool visible) {
  bar_->setVisible(visible);
  track_->setVisible(visible);
}

double ScrollBar::startOf(const DisplayObject& object) const {
  const Rect box = object.bounds();
  return along({box.x, box.y});
}

double ScrollBar::sizeOf(const DisplayObject& object) const {
  return along({object.width(), object.height()});
}

void ScrollBar::pressed() {
  // The drag is limited to a line for the bar's origin: at x 40 and place 30, with a room of 150,
  // it runs from 10 to 160.
  const Rect line = isVertical_ ? Rect{bar_->x(), bar_->y() - place(), 0, room()}
                                : Rect{bar_->x() - place(), bar_->y(), room(), 0};
  Input::current().drag(bar_, line);
  bar_->listen(DisplayEvent::FRAME, {this, &ScrollBar::frame});
  bar_->stage()->listen(PointerEvent::UP, {this, &ScrollBar::released});
}

void ScrollBar::released() {
  letGo();
  held_();  // it may have moved since the last frame
}

void ScrollBar::letGo() {
  // This also runs when nothing is held or the bar is off the stage, hence both checks.
  if (Input::current().dragged() == bar_) Input::current().drop();
  bar_->unlisten(DisplayEvent::FRAME, {this, &ScrollBar::frame});
  if (bar_->stage()) bar_->stage()->unlisten(PointerEvent::UP, {this, &ScrollBar::released});
}

void ScrollBar::trackClicked(const PointerEvent& event) {
  // The pointer is converted to the coordinates of the bar's parent, in which the bar's bounds are
  // given.
  const bool before = along(bar_->parent()->globalToLocal(event.place)) < startOf(*bar_);
  setPlace(place() + (before ? -length() : length()));
  stepped_();
}

std::vector<Ref<DisplayObject>> seenIn(const DisplayObject& window,
                                       const std::vector<Ref<DisplayObject>>& items) {
  std::vector<Ref<DisplayObject>> seen;
  std::copy_if(items.begin(), items.end(), std::back_inserter(seen), [&](const auto& item) {
    return item->boundsIn(window).meets(window.contentBounds());
  });
  return seen;
}

}  // namespace bg

/*
 * Stacks items from top to bottom in a masked list and scrolls it in one of two ways, chosen in
 * the constructor. With a scroll bar, the bar's place is set first and scroll() derives the list's
 * y from it. By finger, the input drags the list itself and the hidden bar has no listeners,
 * though scrollTo() and scrollToMax() still go through it. orderItems() refreshes totalHeight_, on
 * which the bar's length and the scroll range depend.
 */
#include "app/widgets/scroller.h"

#include "app/edition/environment.h"
#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr double MIN_BAR_HEIGHT = 10;
constexpr double FIRST_BAR_HEIGHT = 60;

Ref<DisplayObject> eitherChild(const Container& asset, const char* name, const char* otherName) {
  const Ref<DisplayObject> child = asset.child(name);
  return child ? child : asset.child(otherName);
}

}  // namespace

Scroller::Scroller(const Ref<Container>& asset, const Options& options)
    : SpriteWrapper(asset),
      byFinger_(Environment::isMobile()),
      options_(options),
      mask_(eitherChild(*asset, "_mask", "mask")),
      list_(make<Container>()) {
  // 0 means the default, so 0x000000 gives the default colour and not black.
  if (options_.barColor == 0) options_.barColor = Options().barColor;
  if (options_.barAlpha == 0) options_.barAlpha = Options().barAlpha;

  const auto window = make<Container>();
  const Rect seen = mask_->bounds();
  window->moveTo(seen.x, seen.y);
  window->add(list_);
  list_->setMask(mask_);
  asset->add(window);

  const Ref<DisplayObject> track = eitherChild(*asset, "track", "gutter");
  Ref<DisplayObject> bar = asset->child("bar");
  const double trackWidth = track->width();
  if (!bar) {
    if (options_.barWidth <= 0 || options_.barWidth > trackWidth) options_.barWidth = trackWidth;
    bar = drawnBar_ = make<Container>();
    drawBar(FIRST_BAR_HEIGHT);
  }
  asset->add(track);
  asset->add(bar);
  bar->moveTo(track->x() + (trackWidth - bar->width()) / 2, track->y());
  bar_ = make<ScrollBar>(ScrollBar::Axis::VERTICAL, track, bar);

  orderItems();
  if (byFinger_) {
    bar_->setVisible(false);
    list_->listen(PointerEvent::DOWN, {this, &Scroller::pressed});
    listen(DisplayEvent::REMOVED, {this, &Scroller::letGo});
  } else {
    bar_->listen({this, &Scroller::barHeld}, {this, &Scroller::scroll});
  }
}

void Scroller::addItem(const Ref<DisplayObject>& item) {
  addItems({item});
}

void Scroller::addItems(const std::vector<Ref<DisplayObject>>& items) {
  for (const Ref<DisplayObject>& item : items) {
    items_.push_back(item);
    list_->add(item);
  }
  orderItems();
  scroll();
}

void Scroller::removeFirst(std::size_t count) {
  // The count is capped, so removing 10 of 3 items removes 3.
  const auto end = items_.begin() + static_cast<std::ptrdiff_t>(std::min(count, items_.size()));
  std::for_each(items_.begin(), end, [](const Ref<DisplayObject>& item) { item->detach(); });
  items_.erase(items_.begin(), end);
  orderItems();
}

void Scroller::orderItems() {
  const double width = mask_->width();
  totalHeight_ = 0;
  for (const Ref<DisplayObject>& item : items_) {
    if (!item->visible()) continue;
    const Rect box = item->bounds();
    const double rest = width - box.width;
    item->setX(options_.align == Align::LEFT    ? 0
               : options_.align == Align::RIGHT ? rest
                                                : rest / 2);
    // This places the top edge of the item's bounds, which need not be at its y: with y 10, bounds
    // from 4 and 100 used so far, y becomes 106 and the top edge 100.
    item->setY(item->y() + totalHeight_ - box.y);
    totalHeight_ += box.height + options_.space;
  }
  list_->setArea(
      Rect{0, 0, width, totalHeight_});  // so that a drag can also start between the items

  const double track = bar_->trackLength();
  // The bar takes the share of the track that the mask takes of the list: a track of 200, a mask
  // of 300 and a total of 900 give 66. The next line keeps it at 10 or more, but within the track.
  const double part = totalHeight_ > 0 ? std::trunc(track * maskHeight() / totalHeight_) : track;
  const double height = std::min(std::max(part, MIN_BAR_HEIGHT), track);
  drawnBar_ ? drawBar(height) : bar_->setLength(height);
  // The extra 1 makes up for trunc(): on a track of 200 a share of 199.6 becomes 199, and the bar
  // still stays hidden.
  if (!byFinger_) bar_->setVisible(height + 1 < track);
}

void Scroller::drawBar(double height) {
  const double width = options_.barWidth;
  drawnBar_->drawing()
      ->clear()
      .fill(options_.barColor, options_.barAlpha)
      .roundRect({0, 0, width, height}, width);
}

void Scroller::clear() {
  items_.clear();
  list_->removeAll();
  orderItems();
  scrollTo(0);
}

std::vector<Ref<DisplayObject>> Scroller::getSeenItems() const {
  return seenIn(*mask_, items_);
}

double Scroller::largestOffset() const {
  return std::max(totalHeight_ - maskHeight(), 0.0);
}

void Scroller::scroll() {
  bar_->setPlace(bar_->place());
  const double room = bar_->room();
  // The bar's travel is mapped to the list's, since rounding and the minimum height make the bar's
  // share inexact. With a room of 134 and a largest offset of 600, place 67 gives 300, and place
  // 134 gives 600, the list's end.
  const double offset = room > 0 ? bar_->place() * largestOffset() / room : 0;
  list_->setY(-std::trunc(offset));
}

void Scroller::scrollTo(double posY) {
  bar_->setPlace(totalHeight_ > 0 ? posY * bar_->trackLength() / totalHeight_ : 0);
  scroll();
}

void Scroller::scrollToMax() {
  bar_->setPlace(bar_->room());
  scroll();
}

void Scroller::barHeld() {
  scroll();
  dispatch(ScrollerEvent(ScrollerEvent::SCROLL_BAR));
}

void Scroller::pressed() {
  isDragged_ = false;
  const double lowest = -largestOffset();
  // A list 600 taller than the mask may have a y from -600 to 0. For a list that fits, the range
  // has no length and the list stays put.
  Input::current().drag(list_, Rect{list_->x(), lowest, 0, -lowest});
  stage()->listen(PointerEvent::UP, {this, &Scroller::released});
}

void Scroller::released() {
  // This is read before letGo() ends the drag. A press that has moved also drops its click, so
  // that letting go over an item does not count as a tap on it.
  isDragged_ = Input::current().hasMoved();
  if (isDragged_) Input::current().dropClick();
  letGo();
  dispatch(ScrollerEvent(ScrollerEvent::SCROLL_BAR));
}

void Scroller::letGo() {
  // Release, removal and disposal all lead here, so the drag or the stage may already be gone.
  if (Input::current().dragged() == list_) Input::current().drop();
  if (stage()) stage()->unlisten(PointerEvent::UP, {this, &Scroller::released});
}

void Scroller::dispose() {
  letGo();
  bar_->dispose();
  list_->unlisten(PointerEvent::DOWN, {this, &Scroller::pressed});
  unlisten(DisplayEvent::REMOVED, {this, &Scroller::letGo});
}

}  // namespace bg

/*
 * Lays the visible elements side by side in a masked row and couples the row to a scroll bar.
 * Drags, track clicks and scrollTo() set the bar's place first, and scroll() then derives the
 * row's x from it. Both directions depend on totalWidth_, which orderElements() refreshes.
 */
#include "app/widgets/h_scroller.h"

#include "app/edition/environment.h"
#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"

#include <algorithm>
#include <cmath>

namespace bg {

HScroller::HScroller(const Ref<Container>& asset)
    : SpriteWrapper(asset),
      mask_(asset->child("_mask")),
      barArt_(asset->child<Container>("bar")),
      row_(make<Container>()) {
  const Ref<DisplayObject> track = asset->child("track");
  barArt_->moveTo(track->place());
  bar_ = make<ScrollBar>(ScrollBar::Axis::HORIZONTAL, track, barArt_);

  const auto window = make<Container>();
  const Rect seen = mask_->bounds();
  window->moveTo(seen.x, seen.y);
  window->add(row_);
  row_->setMask(mask_);
  asset->add(window);

  orderElements();
  barArt_->listen(PointerEvent::DOWN, {this, &HScroller::barPressed});
  bar_->listen({this, &HScroller::barHeld}, {this, &HScroller::scroll});
}

void HScroller::addElement(const Ref<DisplayObject>& element) {
  elements_.push_back(element);
  row_->add(element);
  orderElements();
}

void HScroller::orderElements() {
  totalWidth_ = 0;
  for (const Ref<DisplayObject>& element : elements_) {
    if (!element->visible()) continue;
    element->moveTo(totalWidth_, (mask_->height() - element->height()) / 2);
    totalWidth_ += element->width();
  }
  const double track = bar_->trackLength();
  // The bar takes the share of the track that the mask takes of the row: a track of 200, a mask of
  // 300 and a row of 600 give 100. A row that fits gets the full track, and the bar is hidden.
  const double width = totalWidth_ > 0 ? track * mask_->width() / totalWidth_ : track;
  bar_->setLength(std::min(width, track));
  bar_->setVisible(width < track);
}

void HScroller::clear() {
  elements_.clear();
  row_->removeAll();
  orderElements();
}

std::vector<Ref<DisplayObject>> HScroller::getSeenElements() const {
  return seenIn(*mask_, elements_);
}

void HScroller::scroll() {
  // Setting the bar to its own place clamps it again, as its length may have changed. With the
  // numbers of orderElements(), the last place, 100, moves the row to -300, where its end meets
  // the mask's.
  bar_->setPlace(bar_->place());
  row_->setX(-std::trunc(bar_->place() * totalWidth_ / bar_->trackLength()));
}

void HScroller::scrollTo(double posX) {
  bar_->setPlace(totalWidth_ > 0 ? posX * bar_->trackLength() / totalWidth_ : 0);
  scroll();
}

void HScroller::barHeld() {
  scroll();
  dispatch(ScrollerEvent(ScrollerEvent::SCROLL_BAR));
}

void HScroller::setBar() {
  constexpr double STRIP = 8;
  constexpr double RISE = 14;
  if (!Environment::isMobile() || !bar_->visible()) return;
  // Measured before the art is removed, since the transparent rectangle keeps this size. With a
  // height of 30 the strip's top is at (30 - 8) / 2 - 14 = -3.
  const double width = barArt_->width();
  const double height = barArt_->height();
  const double top = (height - STRIP) / 2 - RISE;
  barArt_->removeAll();
  barArt_->setArea({});
  barArt_->setScale(1);
  barArt_->drawing()
      ->clear()
      .fill(0, 0)
      .rect({0, -RISE, width, height})
      .fillGradient({0, top}, {0, top + STRIP}, {{0xC09728}, {0xCAA840, 1, 1}})
      .roundRect({0, top, width, STRIP}, STRIP);
}

void HScroller::dispose() {
  bar_->dispose();
  barArt_->unlisten(PointerEvent::DOWN, {this, &HScroller::barPressed});
  row_->removeAll();
}

}  // namespace bg

/*
 * Makes an empty scrolling list by handing Scroller a container with two named areas, "_mask" for
 * the whole list and "track" for the strip at its right edge.
 */
#include "match/chat/chat_list.h"

namespace bg {

namespace {

Ref<Container> newArea(const char* name, const Rect& box) {
  const auto area = make<Container>();
  area->setName(name);
  area->moveTo(box.x, box.y);
  area->setArea(Rect{0, 0, box.width, box.height});
  return area;
}

}  // namespace

Ref<Scroller> ChatList::newScroller(const Rect& area) {
  const auto art = make<Container>();
  art->add(newArea("_mask", area));
  art->add(newArea("track", {area.right() - TRACK_WIDTH, area.y, TRACK_WIDTH, area.height}));
  return make<Scroller>(art,
                        Scroller::Options{.align = Align::LEFT, .barWidth = 6, .barAlpha = 0.5});
}

std::uint32_t ChatList::nextRowColour(const Scroller& list) {
  // Counts the rows already there, so ask before adding the new one: the first row gets cream, the
  // second white.
  return list.getItems().size() % 2 == 0 ? CREAM : WHITE;
}

}  // namespace bg

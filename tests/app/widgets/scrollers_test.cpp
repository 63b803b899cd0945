/*
 * Checks a vertical list and a horizontal row that scroll inside a window, by a bar or by a
 * finger. The fixture builds the art from named boxes, with a mask as the window and a track for
 * the bar, and fills it with items of known size. Drags are then sent through the real input, so
 * the expected positions follow from the sizes of window, content and bar.
 */
#include "app/edition/environment.h"
#include "app/widgets/h_scroller.h"
#include "app/widgets/scroller.h"
#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/support/pointer.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class Scrollers : public WorldTest {
 protected:
  static Ref<Container> box(const Text& name, const Rect& rect) {
    auto box = make<Container>();
    box->setName(name);
    // Drawn from the box's own 0,0 and then moved, so the offset is not applied twice.
    box->drawing()->fill(0).rect({0, 0, rect.width, rect.height});
    box->moveTo(rect.x, rect.y);
    return box;
  }
  /// At 100,100 a window of 200 x 100, and a track of 100 along it.
  Ref<Container> art(const Rect& track, bool withBar) {
    auto art = make<Container>();
    // The mask starts at 10,10 inside the art, which brings the window to 100,100 on the stage.
    art->moveTo(90, 90);
    art->add(box("_mask", {10, 10, 200, 100}));
    art->add(box("track", track));
    if (withBar) art->add(box("bar", {0, 0, 8, 8}));
    world().stage().add(art);
    return art;
  }
  Ref<Scroller> list(const Scroller::Options& options = {}) {
    // The track covers 310 to 320 across the stage, so the tests touch it at 315.
    return make<Scroller>(art({220, 10, 10, 100}, false), options);
  }
  static std::vector<Ref<Container>> fill(Scroller& list, int count) {
    std::vector<Ref<Container>> items;
    for (int i = 0; i < count; ++i) {
      items.push_back(box("", {0, -7, 150, 40}));
      items.back()->setArea(Rect{0, -5, 150, 40});  // its top is above its own 0,0
      list.addItem(items.back());
    }
    return items;
  }
  /// From where to where the finger moves.
  void drag(Point from, Point to) {
    clock().wind(500);  // or it could be the second tap of a double one
    Input::current().press(from);
    Input::current().move(to);
    clock().wind(34);
    Input::current().release(to);
    // Takes the pointer away, so that the next drag does not begin with it still over something.
    Input::current().leave();
  }
  void hear(DisplayObject& scroller) {
    scroller.listen(ScrollerEvent::SCROLL_BAR, {&scroller, [this] { ++events_; }});
  }

  int events_ = 0;
};

TEST_F(Scrollers, LayOutTheirItemsInTheWindow) {
  const Ref<Scroller> scroller = list({.space = 10, .align = Align::RIGHT});
  const auto items = fill(*scroller, 4);
  // The window ends at 300, so an item 150 wide starts at 150 when aligned to the right. The
  // second one lies 40 + 10 below the top at 100.
  EXPECT_EQ(items[1]->boundsIn(world().stage()), (Rect{150, 150, 150, 40}));
  // The third item starts at 2 x 50 = 100, just at the lower edge of the window, and does not
  // count as seen.
  EXPECT_EQ(scroller->getSeenItems().size(), 2u);
  items[0]->setVisible(false);
  // Hiding an item does not close the gap by itself. Only a new layout leaves the item out.
  scroller->orderItems();
  EXPECT_EQ(items[1]->boundsIn(world().stage()).y, 100);
}

TEST_F(Scrollers, FollowTheirBar) {
  const Ref<Scroller> scroller = list();
  hear(*scroller);
  fill(*scroller, 2);
  tapAt({315, 190});  // a list that fits has no bar
  EXPECT_EQ(scroller->posY(), 0);

  fill(*scroller, 8);  // 400 high: the bar takes a quarter of the track
  // The bar is 25 high and can move by 75, while the list can move by 400 - 100 = 300. Each unit
  // of the bar is 4 of the list, so 30 gives -120.
  drag({315, 110}, {315, 140});
  EXPECT_EQ(scroller->posY(), -120);
  EXPECT_GE(events_, 1);
  drag({315, 150}, {315, 900});
  EXPECT_EQ(scroller->posY(), -300);
  // A tap on the track above the bar goes back by one window of 100.
  tapAt({315, 105});
  EXPECT_EQ(scroller->posY(), -200);

  scroller->scrollTo(100000);
  EXPECT_EQ(scroller->posY(), -300);
  scroller->scrollTo(0);
  EXPECT_EQ(scroller->posY(), 0);
  scroller->scrollToMax();
  scroller->clear();
  EXPECT_EQ(scroller->posY(), 0);
  fill(*scroller, 100);
  scroller->scrollToMax();
  // The list is 100 x 40 = 4000 high, less the window of 100. A bar in proportion would be 2.5
  // high, so a larger one is used, and its end must still match the end of the list.
  EXPECT_EQ(scroller->posY(), -3900) << "with the smallest bar";
}

TEST_F(Scrollers, FollowAFinger) {
  Environment::init(Environment::MOBILE_PROD);
  const Ref<Scroller> scroller = list();
  hear(*scroller);
  fill(*scroller, 2);
  drag({200, 170}, {200, 130});
  EXPECT_EQ(scroller->posY(), 0) << "a short list stays at its top";

  fill(*scroller, 3);
  // Five units are too few to count as a drag, but the list follows them. That is why the next
  // move of 40 ends at -45.
  drag({200, 190}, {200, 185});
  EXPECT_FALSE(scroller->isDragged());
  drag({110, 190}, {110, 150});  // beside the items
  EXPECT_TRUE(scroller->isDragged());
  EXPECT_EQ(scroller->posY(), -45);
  drag({200, 190}, {200, -500});
  // Five items are 200 high, so the list stops at -100 however far the finger goes.
  EXPECT_EQ(scroller->posY(), -100);
  EXPECT_EQ(events_, 4);

  clock().wind(500);
  Input::current().press({200, 150});
  // Taken off the stage with the finger still down. The moves that follow must neither scroll nor
  // send events.
  scroller->detach();
  Input::current().move({200, 190});
  Input::current().release({200, 190});
  EXPECT_EQ(scroller->posY(), -100);
  EXPECT_EQ(events_, 4);
}

TEST_F(Scrollers, MoveARowByItsBarInEachEdition) {
  Environment::init(Environment::MOBILE_PROD);
  const auto scroller = make<HScroller>(art({10, 120, 100, 10}, true));
  std::vector<Ref<Container>> elements;
  for (int i = 0; i < 5; ++i) {
    elements.push_back(box("", {0, 0, 80, 60}));
    scroller->addElement(elements.back());
  }
  // The items stand side by side, so the second starts at 100 + 80. They are 60 high in a window
  // of 100, which leaves 20 above them.
  EXPECT_EQ(elements[1]->boundsIn(world().stage()), (Rect{180, 120, 80, 60}));
  // The third item reaches from 160 to 240 in a window of 200. Being partly visible is enough to
  // count.
  EXPECT_EQ(scroller->getSeenElements().size(), 3u);
  // Called after the elements are in, since the size of the bar depends on the length of the row.
  scroller->setBar();
  drag({110, 202}, {140, 202});  // half of the track is the bar
  // The row is 400 long and can move by 200 while the bar moves by 50, so each unit of the bar is
  // 4 of the row.
  EXPECT_EQ(elements[0]->boundsIn(world().stage()).x, 100 - 30 * 4);
  scroller->scrollTo(100000);
  // A target far too large stops where the last item touches the right edge of the window.
  EXPECT_EQ(elements[4]->boundsIn(world().stage()).right(), 300);
}

}  // namespace
}  // namespace bg

/*
 * Swipes a strip with one element and checks where it comes to rest and whether the touch counts
 * as a click. build makes a fresh carousel that may travel from three widths left to 0; swipe then
 * plays a touch and winds the clock until the strip has settled. stripX reads the element's place
 * on the stage, which shows the strip's offset.
 */
#include "lobby/carousel/carousel.h"

#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class Element final : public CarouselElement {
 public:
  Element() {
    const auto hit = make<Container>();
    hit->setArea(Rect{0, 0, 200, 300});
    add(hit);
    // Narrower than the widths used below, so part of each slot takes no tap.
    setHitArea(hit);
  }
  void rollOver() override { isLit = true; }
  void rollOut() override { isLit = false; }
  void click() override { ++clicks; }

  bool isLit = false;
  int clicks = 0;
};

class CarouselTest : public ViewTest {
 protected:
  void build(std::int32_t width) {
    if (carousel_) carousel_->dispose();
    carousel_ = make<Carousel>();
    world().stage().add(carousel_);
    carousel_->init(width);
    first_ = make<Element>();
    carousel_->addElement(first_);
    carousel_->setLimits(-3 * width, 0);
    carousel_->setDragLayerSize(960, 440);
  }
  /// Presses at the first x, moves through the others, and releases at the last one.
  void swipe(const std::vector<double>& path) {
    Input::current().press({path.front(), 100});
    for (const double x : path) Input::current().move({x, 100});
    Input::current().release({path.back(), 100});
    clock().wind(1000);
  }
  double stripX() const { return first_->localToGlobal({}).x; }

  Ref<Carousel> carousel_;
  Ref<Element> first_;
};

TEST_F(CarouselTest, SnapsToTheNearerBoundaryWithinItsLimits) {
  // Half of 281 is 140.5, so -140 returns to 0 and -141 goes on to -281; at 310 the exact half,
  // -155, goes on too. -899 is past the limit and stops at -3 * 281 = -843.
  const struct {
    std::int32_t width;
    double draggedTo, restsAt;
  } cases[]{{281, -350, -281}, {281, -140, 0},    {281, -141, -281}, {310, -155, -310},
            {281, -562, -562}, {281, -899, -843}, {281, 50, 0}};
  for (const auto& [width, draggedTo, restsAt] : cases) {
    build(width);
    swipe({900, 900 + draggedTo});
    EXPECT_EQ(stripX(), restsAt) << draggedTo;
  }
}

TEST_F(CarouselTest, TellsATapFromADrag) {
  // A touch that strays 19 from its start is a tap, 20 is a drag even if it returns; 203 and 250
  // lie outside the 200 wide element.
  const std::pair<std::vector<double>, int> cases[]{{{100}, 1},           {{100, 119, 100}, 1},
                                                    {{100, 120, 100}, 0}, {{100, 120}, 0},
                                                    {{197, 203}, 0},      {{250}, 0}};
  for (const auto& [path, clicks] : cases) {
    build(281);
    swipe(path);
    EXPECT_EQ(first_->clicks, clicks) << testing::PrintToString(path);
    EXPECT_FALSE(first_->isLit);
  }
}

TEST_F(CarouselTest, TakesATapRightAfterASwipe) {
  build(281);
  Input::current().press({180, 100});
  Input::current().release({20, 100});
  clock().wind(400);
  Input::current().press({20, 100});
  EXPECT_TRUE(Input::current().isPressed());
}

TEST_F(CarouselTest, AFingerCatchesAGlidingStrip) {
  build(281);
  carousel_->moveLeft();
  clock().wind(100);
  // Pressed without a release, so the strip has to stay where the finger stopped it.
  Input::current().press({900, 100});
  const double caughtAt = stripX();
  clock().wind(1000);
  EXPECT_EQ(stripX(), caughtAt);
}

}  // namespace
}  // namespace bg

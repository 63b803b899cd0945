/*
 * Checks the tree of display objects: how places and sizes pass through nested transforms, which
 * events objects hear as they join or leave the stage, and which object a point belongs to. The
 * tests hang small trees of drawn shapes under the world's stage. Those about events collect
 * single letters in a string, which checks the order along with the number.
 */
#include "runtime/display/drawing.h"
#include "runtime/display/picture.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class DisplayTree : public WorldTest {
 protected:
  Stage& stage_ = world().stage();

  static Ref<Container> box(const Rect& rect) {
    const auto made = make<Container>();
    made->drawing()->fill(0xFF0000).rect(rect);
    return made;
  }
};

TEST_F(DisplayTree, MeasuresWhatIsTurnedScaledAndMirrored) {
  const auto outer = make<Container>();
  const auto inner = box({10, 0, 20, 10});
  outer->add(inner);
  outer->moveTo(100, 50);
  outer->setScale(2);
  EXPECT_EQ(inner->boundsIn(stage_), (Rect{120, 50, 40, 20}));
  // Mirrored, the box spans -30 to -10 in outer, which becomes 100 - 60 = 40 to 100 - 20 = 80 on
  // the stage.
  inner->setScaleX(-1);
  EXPECT_EQ(outer->bounds(), (Rect{40, 50, 40, 20}));
  inner->setWidth(40);
  EXPECT_EQ(inner->scaleX(), -2);
  inner->setScaleX(1);
  inner->setRotation(90);
  // The quarter turn takes 10,0 to 0,10; doubled and moved by 100,50 that gives 100,70.
  const Point corner = inner->localToGlobal({10, 0});
  EXPECT_NEAR(corner.x, 100, 1e-9);
  EXPECT_NEAR(corner.y, 70, 1e-9);
  EXPECT_NEAR(inner->globalToLocal(corner).x, 10, 1e-9);
}

TEST_F(DisplayTree, DispatchesAddedAndRemovedToDescendants) {
  const auto outer = make<Container>();
  const auto inner = make<Container>();
  outer->add(inner);
  std::string heard;
  const auto say = [&](const char* what) { return [&heard, what] { heard += what; }; };
  stage_.listen(TreeEvent::OBJECT_ADDED, {inner, say("s")});
  outer->listen(DisplayEvent::ADDED, {inner, say("o")});
  inner->listen(DisplayEvent::ADDED, {inner, say("i")});
  // Writes ? if the stage is already gone, so each r below also proves that REMOVED comes while
  // the stage can still be reached.
  inner->listen(DisplayEvent::REMOVED, {inner, [&] { heard += inner->stage() ? "r" : "?"; }});
  stage_.add(outer);
  // The stage hears of an object before the object itself does, and a parent's turn comes before
  // its child's: s and o for outer, then s and i for inner.
  EXPECT_EQ(heard, "sosi");
  EXPECT_EQ(inner->root(), outer);
  const auto other = make<Container>();
  stage_.add(other);
  heard.clear();
  other->add(inner);
  EXPECT_EQ(heard, "rsi");
  stage_.removeAll();
  EXPECT_EQ(heard, "rsir");
  EXPECT_FALSE(inner->stage());
  // other still holds inner, so this would close a circle.
  EXPECT_THROW(inner->add(other), Error);
}

TEST_F(DisplayTree, LeavesEvenWhenAListenerFailsOrMovesItOn) {
  const auto outer = make<Container>();
  const auto child = make<Container>();
  stage_.add(outer);
  outer->add(child);
  child->listen(DisplayEvent::REMOVED, {child, [] { throw Error("no"); }});
  EXPECT_THROW(outer->remove(child), Error);
  EXPECT_FALSE(child->parent());
  EXPECT_EQ(outer->size(), 0U);

  const auto next = make<Container>();
  const auto inner = make<Container>();
  std::string heard;
  next->add(inner);
  outer->add(next);
  inner->listen(DisplayEvent::ADDED, {inner, [&] { heard += "+"; }});
  inner->listen(DisplayEvent::REMOVED, {inner, [&] { heard += "-"; }});
  // Moves next to the stage while outer still counts as its parent. The remove() under way must
  // then leave the new place alone, and inner must hear one removal and one addition.
  next->listen(DisplayEvent::REMOVED, {next, [&] {
                                         if (next->parent() == outer) stage_.add(next);
                                       }});
  outer->remove(next);
  EXPECT_EQ(next->parent(), &stage_);
  EXPECT_EQ(heard, "-+");
}

TEST_F(DisplayTree, FindsTheDeepestObjectThatTakesThePointer) {
  const auto below = box({0, 0, 100, 100});
  const auto above = box({0, 0, 50, 50});
  const auto part = box({0, 0, 20, 20});
  above->add(part);
  stage_.add(below);
  stage_.add(above);
  EXPECT_EQ(stage_.objectAt({10, 10}), part);
  EXPECT_EQ(stage_.objectAt({30, 30}), above);
  EXPECT_EQ(stage_.objectAt({70, 70}), below);
  EXPECT_EQ(stage_.objectAt({200, 200}), &stage_);

  above->setChildrenEnabled(false);
  EXPECT_EQ(stage_.objectAt({10, 10}), above);
  // Neither above nor its children take the pointer now, so it falls through to below. With the
  // children enabled again, part takes it although its parent still does not.
  above->setPointerEnabled(false);
  EXPECT_EQ(stage_.objectAt({10, 10}), below);
  above->setChildrenEnabled(true);
  EXPECT_EQ(stage_.objectAt({10, 10}), part);

  const auto area = box({80, 80, 10, 10});
  area->setVisible(false);
  above->add(area);
  above->setPointerEnabled(true);
  // The hit area stands in for the object's own drawing: it counts though invisible, and 30,30 no
  // longer hits above.
  above->setHitArea(area);
  EXPECT_EQ(stage_.objectAt({85, 85}), above);
  EXPECT_EQ(stage_.objectAt({30, 30}), below);
}

/// A source without its own hit test.
class Disc : public PictureSource {
 public:
  Disc() { drawing_->fill(0).circle({-50, 0}, 50); }
  Rect bounds() const override { return drawing_->bounds(); }
  void draw(Canvas& canvas) const override { drawing_->draw(canvas); }

 private:
  Ref<Drawing> drawing_ = make<Drawing>();
};

TEST_F(DisplayTree, HitsArtWhereItDrawsAnything) {
  const auto disc = make<Picture>(make<Disc>());
  disc->moveTo(200, 50);
  disc->setScale(2);
  stage_.add(disc);
  // The circle now has its centre at 100,50 and a radius of 100. 35,-15 is about 92 away from the
  // centre and hits; 25,-25 is about 106 away and misses, though within the bounds.
  EXPECT_TRUE(disc->hits({3, 50}));
  EXPECT_TRUE(disc->hits({35, -15}));
  EXPECT_FALSE(disc->hits({25, -25}));
  EXPECT_FALSE(disc->hits({205, 50}));
}

TEST_F(DisplayTree, HitsTheExactShapeOfDrawings) {
  const auto disc = make<Container>();
  disc->drawing()->fill(0, 0).circle({50, 50}, 50);
  disc->moveTo(100, 0);
  stage_.add(disc);
  EXPECT_TRUE(disc->hits({150, 1}));
  EXPECT_FALSE(disc->hits({105, 5}));

  const auto mask = box({0, 0, 50, 100});
  disc->add(mask);
  const auto hidden = box({0, 0, 100, 100});
  disc->add(hidden);
  hidden->setMask(mask);
  // The mask covers the left half of hidden: 105,5 is 5,5 within it, while 195,5 is 95,5, beyond
  // both the mask and the circle.
  EXPECT_EQ(stage_.objectAt({105, 5}), hidden);
  EXPECT_EQ(stage_.objectAt({195, 5}), &stage_);
}

}  // namespace
}  // namespace bg

/*
 * Checks when a tutorial tip shows, where it is placed, which taps it lets through and how it
 * closes. The fixture hands the one Tutorial instance a layer above a screen that counts its taps;
 * the tests read the last child of that layer as the tip. Closing a configured tip is reported to
 * the service, after which it is not offered again.
 */
#include "popups/tutorial/tutorial.h"

#include "app/display/layers.h"
#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class Tips : public ViewTest {
 protected:
  Tips() {
    loadSession();
    screen_->setArea(Rect{-480, -320, 960, 640});
    screen_->listen(PointerEvent::CLICK, {screen_, [this] { ++screenTaps_; }});
    layer_->setPointerEnabled(false);
    // The order matters: layer_ is added last and so lies above screen_.
    for (const auto& each : {screen_, layer_}) Layers::get(Layers::STATES)->add(each);
    Tutorial::setLayer(layer_);
  }
  static Tip tip(const Text& name) {
    return {Tutorial::LOBBY, name, assets()->newTutorialXpBar(), "A title", "A body"};
  }

  const Ref<Container> screen_ = make<Container>();
  const Ref<Container> layer_ = make<Container>();
  int screenTaps_ = 0;
  Tutorial& tutorial_ = *Tutorial::INSTANCE;
};

TEST_F(Tips, ATipShowsOnceAndAlone) {
  tutorial_.tryShow2(tip(Tutorial::XP_BAR), screen_, {-300, -200});
  EXPECT_TRUE(sees("A title") && sees("A body"));
  // While one tip shows, no other may, even one that has not been seen.
  EXPECT_FALSE(tutorial_.shouldShow(Tutorial::LOBBY, Tutorial::BUY_BTN));
  tap("tutorialBubble.closeBtn");
  EXPECT_EQ(service_->last("deleteTutorial")["name"], Value("XpBar"));
  EXPECT_TRUE(tutorial_.shouldShow(Tutorial::LOBBY, Tutorial::BUY_BTN));

  // The tip was deleted when it closed, so tryShow2 passes over it.
  tutorial_.tryShow2(tip(Tutorial::XP_BAR), screen_, {});
  EXPECT_FALSE(sees("A title"));
}

TEST_F(Tips, OnlyTheSpotlightTakesTaps) {
  tutorial_.show2(tip(Tutorial::XP_BAR), screen_, {-100, 0}, {.maskRadius = 140});
  // The target at (-100, 0) is at (380, 320) on the stage. These points lie 142 from it along one
  // axis, just beyond the radius of 140.
  for (const Point outside : {Point{238, 320}, {522, 320}, {380, 178}, {380, 462}}) tapAt(outside);
  EXPECT_EQ(screenTaps_, 0);
  // Both are off by 138 on each axis, about 195 from the centre, so the open area is a square and
  // not a circle.
  for (const Point inside : {Point{242, 182}, {518, 458}}) tapAt(inside);
  EXPECT_EQ(screenTaps_, 2);
}

TEST_F(Tips, ATipThatIsNotConfiguredClosesOnlyInFirstMatchModeOrWhenThePageAskedForIt) {
  tutorial_.show2(tip("Unknown"), screen_, {});
  tutorial_.closeCurrentTutorial();
  EXPECT_TRUE(tutorial_.isShowing());
  // The tip belongs to LOBBY, so naming GAME does not close it; the next call names no place and
  // does.
  tutorial_.closeCurrentTutorial(Tutorial::GAME, {}, {.isFTUE = true});
  EXPECT_TRUE(tutorial_.isShowing());
  tutorial_.closeCurrentTutorial({}, {}, {.isFTUE = true});
  EXPECT_FALSE(tutorial_.isShowing());

  tutorial_.show2(tip("Unknown"), screen_, {}, {.isFromJS = true});
  tutorial_.closeTutorial(Tutorial::LOBBY, "Unknown");
  EXPECT_FALSE(tutorial_.isShowing());
  // A tip that was never configured has nothing to delete, so neither close is reported.
  EXPECT_EQ(service_->count("deleteTutorial"), 0U);
}

TEST_F(Tips, TheOffsetIsInTheUnitsOfTheTargetsParent) {
  screen_->setScale(2);
  tutorial_.show2(tip(Tutorial::XP_BAR), screen_, {30, 40});
  // The target itself is scaled, but its parent is not, so the offset stays (30, 40) and does not
  // become (60, 80).
  EXPECT_EQ(layer_->children().back()->place(), (Point{30, 40}));
}

TEST_F(Tips, ATipFollowsItsButtonWhenTheWindowChanges) {
  const auto button = make<Container>();
  screen_->add(button);
  tutorial_.show2(tip(Tutorial::XP_BAR), button, {30, 40}, {.maskRadius = 140});
  const std::size_t parts = layer_->size();
  button->moveTo(100, 50);
  world().stage().dispatch(DisplayEvent(DisplayEvent::RESIZE));
  // The button's new place plus the offset: 100 + 30 and 50 + 40. The unchanged size shows that
  // the old parts were not left behind.
  EXPECT_EQ(layer_->children().back()->place(), (Point{130, 90}));
  EXPECT_EQ(layer_->size(), parts);

  tutorial_.hide();
  // A resize after hide() must not draw the tip again.
  world().stage().dispatch(DisplayEvent(DisplayEvent::RESIZE));
  EXPECT_EQ(layer_->size(), 0U);
}

TEST_F(Tips, ATipIsNotDrawnUnderAPopup) {
  tutorial_.show2(tip(Tutorial::XP_BAR), screen_, {-300, -200});
  const auto cover = make<Container>();
  cover->setArea(Rect{-480, -320, 960, 640});
  // Added after layer_, so it covers the tip. The tip turns transparent but is kept, and returns
  // once the cover is gone.
  Layers::get(Layers::STATES)->add(cover);
  clock().wind(100);
  EXPECT_EQ(layer_->children().back()->alpha(), 0);
  cover->detach();
  clock().wind(100);
  EXPECT_EQ(layer_->children().back()->alpha(), 1);
}

}  // namespace
}  // namespace bg

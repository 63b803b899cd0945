/*
 * These tests run small widgets on the stage of a simulated world, where time passes only when the
 * test winds the clock. Each test builds its own views, starts an animation or sends a tap, winds
 * to just before or after a moment of interest, and reads the display tree. The level-up tests
 * also need a factory and a display port before the animation is shown.
 */
#include "app/display/display_port.h"
#include "app/services/factory.h"
#include "app/widgets/controls.h"
#include "app/widgets/dice.h"
#include "app/widgets/level_up_animation.h"
#include "runtime/art/art.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/pointer.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class SmallViews : public WorldTest {
 protected:
  Container& stage() { return world().stage(); }
};

TEST_F(SmallViews, RollTheDiceOntoTheirFaces) {
  const Ref<Clip> art = Art::create("red_dice");
  const auto dice = make<Dice>(art);
  stage().add(dice);
  EXPECT_FALSE(dice->visible());
  int drops = 0;
  // The same dice roll twice, so the second pass proves that a smaller face of 1 replaces the 3
  // left from the first, and that each roll calls back once.
  for (const std::int32_t smaller : {3, 1}) {
    dice->roll(6, smaller, {dice, [&] { ++drops; }});
    // The faces must be right after 792 ms already, while the callbacks and the stopped clip are
    // checked only after another second.
    clock().wind(24 * 33);
    EXPECT_EQ(art->child<Clip>("dots1")->frame(), 6);
    EXPECT_EQ(art->child<Clip>("dots2")->frame(), smaller);
    clock().wind(1000);
  }
  EXPECT_EQ(drops, 2);
  EXPECT_TRUE(dice->visible() && !art->playing());
}

TEST_F(SmallViews, CutTextsAfterAWordButNeverToOneThatCallsAPlayerASlave) {
  const auto row = make<Container>();
  const auto field = make<TextField>("", TextFormat{.size = 16});
  field->setName("name");
  field->setWidth(70);
  row->add(field);
  const auto shown = [&](const char* text) { return Controls(row).cutText("name", text)->text(); };
  // At a width of 70 the surname goes entirely. "Abd Ali" fits, and "Abd Alrahman" may lose
  // letters of its second word, but must not shrink to "Abd".
  EXPECT_EQ(shown("Anna Featherstonehaugh"), "Anna");
  EXPECT_EQ(shown("Abd Ali"), "Abd Ali");
  EXPECT_THAT(shown("Abd Alrahman"), testing::StartsWith("Abd A"));
}

TEST_F(SmallViews, CelebrateOneLevelAtATime) {
  Factory::create(make<OfflineFactory>());
  DisplayPort::create(&stage());
  const auto layer = make<Container>();
  stage().add(layer);
  LevelUpAnimation::show(layer, 7, 1500, true);
  // With the last argument true another child lies beneath the view, hence index 1. The later call
  // leaves that argument out and finds its view at 0.
  const auto first = layer->at(1).as<Container>();
  EXPECT_EQ(first->child<Container>("bonus")->child<TextField>("txt")->text(),
            "Bonus $1,500 coins");
  clock().wind(3000);
  EXPECT_EQ(first->child("title")->scaleX(), 1);
  EXPECT_EQ(first->alpha(), 1);

  // The first view is still up after 3000 ms, so a size of 1 means that this call removed it. The
  // number 188 checks that three digits fit the badge.
  LevelUpAnimation::show(layer, 188, 2000);
  ASSERT_EQ(layer->size(), 1u);
  const auto second = layer->at(0).as<Container>();
  EXPECT_FALSE(second->child<Container>("level")->child<TextField>("txt")->overflows());
  EXPECT_EQ(layer->at(0)->alpha(), 0);
  clock().wind(5400);
  EXPECT_EQ(layer->size(), 1u);
  clock().wind(200);
  EXPECT_EQ(layer->size(), 0u);
}

TEST_F(SmallViews, ATapOnANewLevelsPlaqueOnlyClosesIt) {
  Factory::create(make<OfflineFactory>());
  DisplayPort::create(&stage());
  const auto below = make<Container>();
  below->setArea(Rect{0, 0, 500, 500});
  std::int32_t taps = 0;
  below->listen(PointerEvent::CLICK, {below, [&] { ++taps; }});
  const auto layer = make<Container>();
  // The layer itself must not catch taps, since those beside the plaque have to reach the view
  // below.
  layer->setPointerEnabled(false);
  stage().add(below);
  stage().add(layer);

  constexpr Point PLAQUE{100, 100};
  constexpr Point BESIDE{400, 400};
  struct Case {
    const char* name;
    std::int64_t after;  // milliseconds
    Point place;
    bool isInMatch = false;
    bool closes = false;
  };
  // A tap either closes the plaque and stays there, or passes through and is counted below, never
  // both. The plaque still answers at 3600 ms but no longer at 3900. A case that closes nothing
  // leaves its view for the next show() to replace.
  for (const Case& each :
       {Case{.name = "on it", .after = 1000, .place = PLAQUE, .closes = true},
        Case{.name = "beside it", .after = 1000, .place = BESIDE},
        Case{.name = "as it appears", .after = 100, .place = PLAQUE},
        Case{.name = "as it starts to fade", .after = 3600, .place = PLAQUE, .closes = true},
        Case{.name = "as it fades", .after = 3900, .place = PLAQUE},
        Case{"in a match", 1000, PLAQUE, /*isInMatch=*/true}}) {
    layer->setChildrenEnabled(!each.isInMatch);
    LevelUpAnimation::show(layer, 7, 1500, !each.isInMatch);
    clock().wind(each.after);
    taps = 0;
    tapAt(each.place);
    EXPECT_EQ(layer->size() == 0, each.closes) << each.name;
    EXPECT_EQ(taps, each.closes ? 0 : 1) << each.name;
  }
}

}  // namespace
}  // namespace bg

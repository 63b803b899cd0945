#include "app/display/display_port.h"
#include "app/services/factory.h"
#include "app/widgets/dice.h"
#include "app/widgets/level_up_animation.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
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
  for (const std::int32_t smaller : {3, 1}) {
    dice->roll(6, smaller, {dice, [&] { ++drops; }});
    clock().wind(24 * 33);
    EXPECT_EQ(art->child<Clip>("dots1")->frame(), 6);
    EXPECT_EQ(art->child<Clip>("dots2")->frame(), smaller);
    clock().wind(1000);
  }
  EXPECT_EQ(drops, 2);
  EXPECT_TRUE(dice->visible() && !art->playing());
}

TEST_F(SmallViews, CelebrateOneLevelAtATime) {
  Factory::create(make<OfflineFactory>());
  DisplayPort::create(&stage());
  const auto layer = make<Container>();
  stage().add(layer);
  LevelUpAnimation::show(layer, 7, 1500, true);
  const auto first = layer->at(1).as<Container>();
  EXPECT_EQ(first->child<Container>("bonus")->child<TextField>("txt")->text(),
            "Bonus $1,500 coins");
  clock().wind(3000);
  EXPECT_EQ(first->child("title")->scaleX(), 1);
  EXPECT_EQ(first->alpha(), 1);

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

}  // namespace
}  // namespace bg

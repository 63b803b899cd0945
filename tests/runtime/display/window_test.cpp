#include "runtime/display/drawing.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

#include <SDL2/SDL_hints.h>

namespace bg {
namespace {

/// A world with a window on a display that nobody sees.
class WindowTest : public ::testing::Test {
 protected:
  WindowTest() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    world_ = std::make_unique<World>(
        World::Setup{.clock = clock_, .width = 320, .height = 200, .visible = true});
  }
  ~WindowTest() override {
    world_.reset();
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  }

  HandClock clock_;
  std::unique_ptr<World> world_;
};

TEST_F(WindowTest, DrawsInTheFrameAfterAChangeAndRestsOtherwise) {
  const World::Entered inside(*world_);
  const auto box = make<Container>();
  box->drawing()->fill(0xFF0000).rect({0, 0, 50, 50});
  world_->stage().add(box);
  clock_.wind(100);
  EXPECT_EQ(world_->frames().count(), 1);
  clock_.wind(1000);
  EXPECT_EQ(world_->frames().count(), 1);
  box->setX(100);
  clock_.wind(100);
  EXPECT_EQ(world_->frames().count(), 2);
  box->setScale(2);  // stretched while it may still be moving, then drawn sharp
  clock_.wind(100);
  EXPECT_EQ(world_->frames().count(), 4);
  world_->stage().followWindow();
  world_->stage().windowResized({340, 200});
  const Ref<Pixels> picture = world_->stage().picture();
  EXPECT_EQ(picture->width(), 340);
  EXPECT_EQ(picture->at(199, 99), 0xFFFF0000);
  EXPECT_EQ(picture->at(200, 99), 0xFF000000);
}

}  // namespace
}  // namespace bg

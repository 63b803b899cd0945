/*
 * Checks when a world with a window draws and how large a window comes out for a given desktop.
 * The world runs on SDL's dummy video driver, and the two SDL functions that measure the desktop
 * are defined here to answer from variables that the tests set. Time passes as a test winds the
 * clock, so frames can be counted exactly.
 */
#include "runtime/display/render/window.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

#include <SDL2/SDL.h>

namespace {
constexpr SDL_Rect USUAL_DESKTOP{0, 0, 1920, 1080};
SDL_Rect wholeDesktop = USUAL_DESKTOP;
SDL_Rect usableDesktop = USUAL_DESKTOP;
}  // namespace

/// These two replace SDL's functions.
int SDL_GetDisplayBounds(int /*display*/, SDL_Rect* rect) {
  *rect = wholeDesktop;
  return 0;
}

int SDL_GetDisplayUsableBounds(int /*display*/, SDL_Rect* rect) {
  *rect = usableDesktop;
  return 0;
}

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
  // The world goes before the hint that chose its driver. The desktop is put back because the two
  // variables outlive the test.
  ~WindowTest() override {
    world_.reset();
    wholeDesktop = usableDesktop = USUAL_DESKTOP;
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
  // Moved to 100 and doubled, the box covers 100 to 199 across and 0 to 99 down, so these are its
  // last red pixel and the first one beside it.
  EXPECT_EQ(picture->at(199, 99), 0xFFFF0000);
  EXPECT_EQ(picture->at(200, 99), 0xFF000000);
}

TEST_F(WindowTest, FitsTheDesktop) {
  const struct {
    SDL_Rect whole;
    SDL_Rect usable;
    bool grows;
    int width;
  } cases[] = {{{0, 0, 1920, 1080}, {0, 27, 1920, 1053}, true, 960},
               {{0, 0, 800, 600}, {0, 27, 800, 573}, true, 752},
               {{0, 0, 3840, 2160}, {0, 27, 3840, 2133}, true, 1920},
               {{0, 0, 3840, 2160}, {0, 27, 3840, 2133}, false, 960},
               // As some desktops report the first of two monitors.
               {{0, 0, 3840, 2160}, {0, 0, 0, 0}, true, 1920},
               {{0, 0, 3840, 2160}, {3740, 0, 100, 2133}, false, 960}};
  for (const auto& each : cases) {
    wholeDesktop = each.whole;
    usableDesktop = each.usable;
    // A usable area that is empty or a mere sliver is not followed: the fifth case gives the same
    // 1920 as the third, and the last keeps 960 with just 100 usable.
    const Point size = Window({960, 640}, each.grows).size();
    EXPECT_EQ(size.x, each.width) << each.whole.w << ' ' << each.usable.w;
    EXPECT_NEAR(size.y, each.width / 1.5, 1);
  }
}

}  // namespace
}  // namespace bg

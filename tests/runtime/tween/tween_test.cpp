/*
 * Drives tweens and delayed calls with a clock that the tests wind by hand, then looks at the
 * moved properties and at the words the callbacks left behind. Values change in frames, so results
 * read on the way are compared with a tolerance. A Wheel is both the thing moved and the owner of
 * the callbacks, so cancelling by owner shows on the same object.
 */
#include "runtime/tween/tween.h"

#include "runtime/display/container.h"
#include "runtime/tween/delayed_call.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Wheel : public Object {
 public:
  void say() { said += "say "; }
  void end() { said += "end "; }

  double turn = 0;
  int height = 0;
  std::string said;
};

class Tweens : public WorldTest {
 protected:
  const Ref<Wheel> wheel_ = make<Wheel>();
};

TEST_F(Tweens, MoveAnyNumberAlongTheirEase) {
  clock().wind(5000);
  // The start callback sets 30 once the delay is over, so halfway, after 165 of 330 ms, the value
  // is 30 + 300 / 2 = 180. The tolerance of 30 is the way covered in 33 ms.
  tween<&Wheel::turn>(wheel_.get(), 330, 0.33,
                      {.delay = 0.33,
                       .ease = ease::linear,
                       .start = {wheel_, [&] { wheel_->turn = 30; }},
                       .complete = {wheel_, &Wheel::end}});
  wheel_->turn = 7;
  clock().wind(329);
  EXPECT_EQ(wheel_->turn, 7);
  clock().wind(1 + 165);
  EXPECT_NEAR(wheel_->turn, 180, 30);
  EXPECT_EQ(wheel_->said, "");
  clock().wind(200);
  EXPECT_EQ(wheel_->turn, 330);
  EXPECT_EQ(wheel_->said, "end ");
  EXPECT_FALSE(clock().next()) << "an idle clock asks for no frames";
}

TEST_F(Tweens, TakeAPropertyOverWhenTheyStart) {
  const TweenOptions loud{.ease = ease::linear, .complete = {wheel_, &Wheel::end}};
  tween<&Wheel::turn>(wheel_.get(), 1000, 1, loud);
  tween<&Wheel::height>(wheel_.get(), 1000, 1, loud);
  // Takes turn over at 500 ms. The first tween then ends without its complete callback, so the
  // single "end " comes from height.
  tween<&Wheel::turn>(wheel_.get(), 0, 0.1, {.delay = 0.5});
  clock().wind(450);
  EXPECT_GT(wheel_->turn, 400);
  clock().wind(2000);
  EXPECT_EQ(wheel_->turn, 0);
  EXPECT_EQ(wheel_->height, 1000);
  EXPECT_EQ(wheel_->said, "end ");
}

TEST_F(Tweens, MoveWhatShows) {
  const auto shown = make<Container>();
  // scaleY wins over scale for its own axis, and y, which is left out, stays 0.
  tween(shown, {.x = 10, .scale = 2, .scaleY = 3, .alpha = 0.5}, 0.1);
  clock().wind(200);
  EXPECT_EQ(shown->place(), (Point{10, 0}));
  EXPECT_EQ(shown->scaleX(), 2);
  EXPECT_EQ(shown->scaleY(), 3);
  EXPECT_EQ(shown->alpha(), 0.5);
}

TEST_F(Tweens, BeginWhereTheObjectStandsAlsoWhenTheirFirstCallbackFails) {
  wheel_->turn = 100;
  // The error is reported, yet the tween goes on: from 100 to 200, half of its second gives 150.
  tween<&Wheel::turn>(wheel_.get(), 200, 1,
                      {.ease = ease::linear, .start = {wheel_, [] { throw Error("bad start"); }}});
  clock().wind(500);
  EXPECT_EQ(expectError(), "bad start");
  EXPECT_NEAR(wheel_->turn, 150, 5);
}

/// A device that can fall asleep.
struct SleepyClock : Clock {
  std::int64_t now() const override { return time; }
  Date date() const override { return {}; }
  std::int64_t time = 0;
};

TEST(FrameClock, MovesOnByASecondAtMost) {
  SleepyClock clock;
  World world({clock});
  const World::Entered inside(world);
  const auto wheel = make<Wheel>();
  tween<&Wheel::turn>(wheel.get(), 100, 10, {.ease = ease::linear});
  // The step from 500 to 10000 counts as 1000 ms, so 1.5 of the 10 seconds have passed: 15 of 100.
  for (const int time : {500, 10000}) {
    clock.time = time;
    clock.serveOne();
  }
  EXPECT_NEAR(wheel->turn, 15, 0.01);
}

TEST_F(Tweens, NeverCallBackOnceCancelled) {
  const TweenOptions loud{.update = {wheel_, &Wheel::say}, .complete = {wheel_, &Wheel::end}};
  const auto one = tween<&Wheel::turn>(wheel_.get(), 5, 0, loud);
  tween<&Wheel::height>(wheel_.get(), 5, 1, loud);
  // By the time this runs, height has had one update, hence one "say ". The other tween has no
  // duration, but it is cancelled before the clock moves and leaves turn at 0.
  callLater(0, {wheel_, [&] { cancelTweens(wheel_); }});
  one.cancel();
  clock().wind(2000);
  EXPECT_EQ(wheel_->said, "say ");
  EXPECT_TRUE(one.isOver());
  EXPECT_EQ(wheel_->turn, 0);
}

TEST(Ease, BeginsAtTheStartAndEndsAtTheGoal) {
  for (const Ease& ease : {Ease(ease::linear), Ease(ease::quadOut), Ease(ease::expoIn),
                           Ease(ease::expoOut), ease::backOut()}) {
    EXPECT_NEAR(ease(0), 0, 1e-9);
    EXPECT_NEAR(ease(1), 1, 1e-9);
  }
  // With u = 0.41 - 1 = -0.59 the curve is 1 + 9 * u^3 + 8 * u^2 = 1 - 1.848 + 2.785, far beyond
  // the goal of 1.
  EXPECT_NEAR(ease::backOut(8)(0.41), 1.936, 0.001);
  EXPECT_GT(ease::expoOut(0.5), 0.9);
}

class DelayedCalls : public Tweens {};

TEST_F(DelayedCalls, RunInTimeOrder) {
  std::string heard;
  const auto say = [&](char letter) {
    return Callback<>(wheel_, [&heard, letter, this] {
      heard += letter + std::to_string(world().frames().count()) + " ";
    });
  };
  callLater(0.02, say('c'));
  callLater(0.01, say('b'));
  callLater(0, say('a'));
  callAfterFrames(2, say('d'));
  callLater(1, {wheel_, [&] { callLater(0, say('f')); }});
  callLater(1, say('e'));
  clock().wind(3000);
  // Each letter carries the number of its frame. b and c fall into the same frame and run by due
  // time, not in the order they were asked for. f is asked for during frame 32 and waits for the
  // next one, even with no delay.
  EXPECT_EQ(heard, "a1 d2 b2 c2 e32 f33 ");
}

TEST_F(DelayedCalls, CanBeCancelledOneByOneAndByOwner) {
  const auto other = make<Wheel>();
  const auto one = callLater(1, {wheel_, &Wheel::say});
  callLater(1, {wheel_, &Wheel::end});
  callLater(1, {other, &Wheel::end});
  // Cancels by owner from within a call of that same owner, half a second before its other call is
  // due. The call of wheel_ stays.
  callLater(0.5, {other, [&] { cancelCalls(other.get()); }});
  one.cancel();
  clock().wind(2000);
  EXPECT_EQ(wheel_->said, "end ");
  EXPECT_EQ(other->said, "");
}

}  // namespace
}  // namespace bg

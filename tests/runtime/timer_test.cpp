/*
 * Checks timers by winding a clock by hand. The fixture writes each tick as "t" and each
 * completion as "c" with its time, so one string shows order, number and moment.
 */
#include "runtime/world/timer.h"

#include "tests/support/world_test.h"

namespace bg {
namespace {

class TimerTest : public WorldTest {
 protected:
  Ref<Timer> timer(double delay, std::int32_t repeatCount) {
    const auto timer = make<Timer>(delay, repeatCount);
    const auto hear = [this](const Event& event) {
      heard_ += event.type() == Timer::TICK ? "t" : "c";
      heard_ += std::to_string(clock().now()) + " ";
    };
    timer->listen(Timer::TICK, {timer, hear});
    timer->listen(Timer::COMPLETE, {timer, hear});
    return timer;
  }

  std::string heard_;
};

TEST_F(TimerTest, TicksAtItsPeriodAndCompletes) {
  const auto steady = timer(100, 3);
  steady->start();
  clock().wind(50);
  // Starting a running timer changes nothing: the ticks stay at 100 and 200 and do not move to
  // 150.
  steady->start();
  clock().wind(200);
  EXPECT_EQ(heard_, "t100 t200 ");
  EXPECT_EQ(steady->currentCount(), 2);
  clock().wind(1000);
  EXPECT_EQ(heard_, "t100 t200 t300 c300 ");
  EXPECT_FALSE(steady->running());
}

TEST_F(TimerTest, IsSilentOnceStoppedOrDropped) {
  const auto stopped = timer(100, 0);
  stopped->start();
  // Due at the same moment as the tick but set later, so it is heard after it.
  clock().wakeAt(100, world(), [&] { heard_ += "late "; });
  stopped->listen(Timer::TICK, {stopped.get(), [&] { stopped->stop(); }});
  clock().wind(500);
  EXPECT_EQ(heard_, "t100 late ");
  stopped->start();
  clock().wind(50);
  stopped->reset();
  EXPECT_EQ(stopped->currentCount(), 0);
  // The sole reference ends with this statement, so the timer dies before its tick at 10 ms.
  timer(10, 1)->start();
  clock().wind(500);
  EXPECT_EQ(heard_, "t100 late ");
}

TEST_F(TimerTest, EndsAfterItsLastTickEvenWhenAListenerFails) {
  const auto once = timer(10, 1);
  // The failing listener must not hold back the completion; its error is reported instead of
  // leaving wind().
  once->listen(Timer::TICK, {once.get(), [] { throw Error("bad tick"); }});
  once->start();
  clock().wind(100);
  EXPECT_EQ(expectError(), "bad tick");
  EXPECT_EQ(heard_, "t10 c10 ");
  EXPECT_THROW(once->setDelay(-1), Error);
}

}  // namespace
}  // namespace bg

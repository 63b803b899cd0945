/*
 * Checks that the clock skips idle time, letting a day pass at once, but keeps pace with real time
 * while an answer is awaited.
 */
#include "runtime/world/fast_clock.h"

#include "runtime/world/loop.h"
#include "runtime/world/world.h"

#include <gtest/gtest.h>

namespace bg {
namespace {

TEST(FastClock, JumpsUnlessAnAnswerIsAwaited) {
  bool awaits = false;
  FastClock clock([&] { return awaits; });
  World world({clock});
  Loop loop(clock);
  const SystemClock device;

  int hours = 0;
  const std::function<void()> tick = [&] {
    if (++hours < 24) clock.wakeAt(clock.now() + 3600000, world, tick);
  };
  tick();
  EXPECT_TRUE(loop.runUntil([&] { return hours == 24; }, 24 * 3600000));

  awaits = true;
  const std::int64_t asked = clock.now();
  clock.wakeAt(asked + 30, world, [&] { awaits = false; });
  EXPECT_TRUE(loop.runUntil([&] { return !awaits; }));
  EXPECT_EQ(clock.now(), asked + 30);
  // This wait took real time, the clock's patience and the 30 ms, while the hours before it cost
  // next to none.
  EXPECT_GE(device.now(), FastClock::PATIENCE + 30);
  EXPECT_LT(device.now(), 10000);
}

}  // namespace
}  // namespace bg

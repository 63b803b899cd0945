/*
 * Raises SIGTERM from a callback of the loop's own clock, and checks that the loop returns with
 * nothing left scheduled.
 */
#include "runtime/world/loop.h"

#include "runtime/world/world.h"

#include <gtest/gtest.h>

#include <csignal>

namespace bg {
namespace {

TEST(Loop, EndsWhenTheProcessIsAskedTo) {
  SystemClock clock;
  World world({clock});
  Loop loop(clock);
  clock.wakeAt(1, world, [] { std::raise(SIGTERM); });
  loop.run();
  EXPECT_EQ(clock.next(), std::nullopt);
}

}  // namespace
}  // namespace bg

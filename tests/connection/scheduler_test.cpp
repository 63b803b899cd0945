/*
 * Checks on a hand-turned clock how queued tasks are spread over ticks of 30 ms, what a failure or
 * a reset does to the tasks behind it, and that delayed actions keep their order.
 */
#include "connection/scheduler.h"

#include "connection/artificial_delay.h"
#include "runtime/core/event.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class Bursts : public WorldTest {
 protected:
  void submit(int count) {
    for (; count > 0; --count) Scheduler::submit("JavaMsg", {owner, [this] { ++ran; }}, {});
  }

  const Ref<EventDispatcher> owner = make<EventDispatcher>();
  int ran = 0;
};

TEST_F(Bursts, RunSixTasksATick) {
  submit(13);
  std::vector<int> ranByTick;
  while (Scheduler::isProcessing()) {
    clock().wind(30);
    ranByTick.push_back(ran);
  }
  // Two ticks take six tasks each and the third the last one. The fourth finds nothing to run, and
  // only then does processing stop.
  EXPECT_THAT(ranByTick, ElementsAre(6, 12, 13, 13));
}

TEST_F(Bursts, OfManyThousandTasksEndWithinSeconds) {
  submit(20'000);
  // At six tasks a tick these 333 ticks would run about 2,000, so a long queue must be worked off
  // in larger portions.
  clock().wind(10'000);
  EXPECT_EQ(ran, 20'000);
}

TEST_F(Bursts, GoOnAfterATaskThatFailed) {
  submit(1);
  Scheduler::submit("JavaMsg",
                    {owner,
                     [this] {
                       submit(1);
                       throw Error("the task failed");
                     }},
                    {});
  submit(2);
  clock().wind(30);
  EXPECT_EQ(ran, 1);
  EXPECT_EQ(expectError(), "the task failed");
  clock().wind(30);
  // The failure ended its tick. The two tasks behind it and the one it submitted follow in the
  // next: 1 + 3 = 4.
  EXPECT_EQ(ran, 4);
}

TEST_F(Bursts, EndWithAReset) {
  Scheduler::submit("JavaMsg",
                    {owner,
                     [this] {
                       Scheduler::iOS_Reset();
                       submit(1);
                     }},
                    {});
  submit(3);
  clock().wind(30);
  // The reset drops the three waiting tasks, but the one submitted after it stays and runs in the
  // next tick.
  EXPECT_EQ(ran, 0);
  clock().wind(30);
  EXPECT_EQ(ran, 1);
  clock().wind(30);
  EXPECT_FALSE(Scheduler::isProcessing());
}

TEST_F(Bursts, KeepTheirOrderWhenTheyAreDelayed) {
  EXPECT_THROW(make<ArtificialDelay>("1500"), Error);
  EXPECT_THROW(make<ArtificialDelay>("0-10"), Error);
  const auto delay = make<ArtificialDelay>("1500-2000");
  std::vector<int> order;
  for (int i = 0; i < 20; ++i) delay->delayAction({owner, [&order, i] { order.push_back(i); }});
  clock().wind(1499);
  EXPECT_EQ(order.size(), 0u);
  clock().wind(501);
  EXPECT_EQ(order.size(), 20u);
  EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
  make<ArtificialDelay>(nullptr)->delayAction({owner, [&order] { order.clear(); }});
  EXPECT_TRUE(order.empty());
}

}  // namespace
}  // namespace bg

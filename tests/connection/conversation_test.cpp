/*
 * Plays many seeded conversations and demands an empty verdict from each, first one after the
 * other over a simulated network with a hand-turned clock, then twenty at once over real sockets
 * in one loop. The seed picks the faults and the transport, so a failure names the schedule to
 * repeat.
 */
#include "tests/connection/conversation.h"

#include "runtime/network/memory_network.h"
#include "runtime/network/real_network.h"
#include "runtime/world/loop.h"
#include "tests/support/long_runs.h"
#include "tests/support/quick_clock.h"

#include <gtest/gtest.h>

#include <memory>

namespace bg {
namespace {

TEST(Conversations, LoseNothingWhateverHappens) {
  const std::uint64_t SCHEDULES = runSize<std::uint64_t>(30, 1000);
  for (std::uint64_t seed = 0; seed < SCHEDULES; ++seed) {
    HandClock clock;
    MemoryNetwork network(clock, seed);
    Conversation talk({.clock = clock,
                       .client = network.join(),
                       .server = network.join(),
                       .seed = seed,
                       .isPolling = seed % 2 == 1});
    // The session opens on a good network. Its turns lie 1500 to 9500 ms after the opening, so the
    // bad stretch from 1400 to 10400 covers them if it opens within 900 ms.
    clock.wind(1400);
    network.setConditions(
        {.shortest = 1, .longest = 120, .refused = 0.1, .lost = 0.001, .torn = 0.3});
    clock.wind(9000);
    network.setConditions({.shortest = 5, .longest = 20});
    // Calm conditions let the two sides catch up; if 300 s do not suffice, verdict() names the
    // shortfall.
    clock.windUntil([&] { return talk.isOver(); }, 300000);
    ASSERT_EQ(talk.verdict(), "") << "seed " << seed;
  }
}

TEST(Conversations, LoseNothingOverRealSockets) {
  QuickClock clock(4);
  Loop loop(clock);
  RealNetwork servers(loop);
  std::vector<std::unique_ptr<RealNetwork>> clients;
  std::vector<std::unique_ptr<Conversation>> talks;
  for (std::uint64_t seed = 0; seed < 20; ++seed) {
    // A fault may drop the whole client network of its talk, so each talk has its own. The
    // pointers keep the addresses stable while the vector grows.
    clients.push_back(std::make_unique<RealNetwork>(loop));
    talks.push_back(std::make_unique<Conversation>(Conversation::Setup{.clock = clock,
                                                                       .client = *clients.back(),
                                                                       .server = servers,
                                                                       .seed = seed,
                                                                       .isPolling = seed >= 10,
                                                                       .isShort = true}));
  }
  const auto areOver = [&] {
    return std::all_of(talks.begin(), talks.end(), [](const auto& talk) { return talk->isOver(); });
  };
  loop.runUntil(areOver, 60000);
  for (std::size_t seed = 0; seed < talks.size(); ++seed) {
    EXPECT_EQ(talks[seed]->verdict(), "") << "seed " << seed;
  }
}

}  // namespace
}  // namespace bg

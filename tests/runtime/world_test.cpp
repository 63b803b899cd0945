/*
 * Checks what a World offers to the code running inside it: data of its own, a clock that may
 * serve several worlds, frames with phases, and events. Time moves only when a test winds the
 * clock, so the recorded letters prove an exact order of calls.
 */
#include "runtime/world/world.h"

#include "runtime/core/event.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

const PerWorld<std::vector<int>> numbers{};

TEST(World, HasItsOwnPerWorldData) {
  HandClock clock;
  World one({clock});
  World other({clock});
  one.run([] { numbers->push_back(1); });
  other.run([] { EXPECT_TRUE(numbers->empty()); });
  // Outside of run no world is current, and asking for one is an error.
  EXPECT_THROW(World::current(), Error);
}

struct Hasty {
  Hasty();
};
const PerWorld<Hasty> hasty{};
int made = 0;
Hasty::Hasty() {
  // Only the first construction asks for the value again. If that were not refused, a second Hasty
  // would be made without further recursion, and the test would fail plainly instead of running
  // out of stack.
  if (++made == 1) *hasty;
}

TEST(World, RefusesAValueThatNeedsItselfToBeMade) {
  HandClock clock;
  World world({clock});
  EXPECT_THROW(world.run([] { *hasty; }), Error);
}

TEST(Clock, ServesWorldsInTheOrderOfTime) {
  HandClock clock;
  World one({clock});
  World other({clock});
  std::string heard;
  const auto say = [&](char letter) { return [&heard, letter] { heard += letter; }; };
  clock.wakeAt(20, one, say('c'));
  clock.wakeAt(10, other, say('a'));
  clock.wakeAt(10, one, say('b'));
  const auto ended = clock.wakeAt(10, one, say('x'));
  // Runs at 5, before the call it cancels is due at 10. Calls due at the same time run in the
  // order they were asked for, also across worlds: a, then b.
  clock.wakeAt(5, other, [&] { clock.cancel(ended); });
  clock.wind(10);
  EXPECT_EQ(heard, "ab");
  clock.wind(10);
  EXPECT_EQ(heard, "abc");
}

class Frame : public WorldTest {};

TEST_F(Frame, RunsItsPhasesInOrderAndOnlyWhenAsked) {
  const auto owner = make<EventDispatcher>();
  std::string heard;
  world().frames().join(Frames::Phase::Draw, {owner, [&] { heard += "d"; }});
  world().frames().join(Frames::Phase::Input, {owner, [&] { throw Error("bad tap"); }});
  world().frames().join(Frames::Phase::Clips, {owner, [&] {
                                                 heard += "c";
                                                 // Asks for another frame at lengths 1 and 3 but not
                                                 // at 5, so there are three frames in all. Each also
                                                 // reports the failing Input phase, which does not
                                                 // keep the later phases from running.
                                                 if (heard.size() < 4) world().frames().request();
                                               }});
  world().frames().request();
  clock().wind(32);
  EXPECT_EQ(heard, "cd");
  clock().wind(1000);
  EXPECT_EQ(heard, "cdcdcd");
  for (int i = 0; i < 3; ++i) EXPECT_EQ(expectError(), "bad tap");
}

struct Tapped : Event {
  static constexpr const char* TAPPED = "tapped";
  explicit Tapped(int where) : Event(TAPPED), place(where) {}
  int place;
};

class Listener : public Object {
 public:
  void tapped(const Tapped& event) { heard += event.place; }
  int heard = 0;
};

TEST(Events, ReachEveryListenerOnceOverASnapshot) {
  const auto source = make<EventDispatcher>();
  const auto one = make<Listener>();
  auto gone = make<Listener>();
  int late = 0;
  const EventDispatcher::Listener lateOne{one, [&] { ++late; }};
  // Changes the listeners in the middle of a dispatch. The removed one still hears this event, the
  // added one waits for the next, and the one whose owner dies here is skipped at once.
  source->listen(Tapped::TAPPED, {one, [&] {
                                    source->unlisten(Tapped::TAPPED, {one, &Listener::tapped});
                                    source->listen(Tapped::TAPPED, lateOne);
                                    gone = nullptr;
                                  }});
  source->listen(Tapped::TAPPED, {one, &Listener::tapped});
  // Listening twice with the same member counts once: heard is 7, not 14.
  source->listen(Tapped::TAPPED, {one, &Listener::tapped});
  source->listen(Tapped::TAPPED, {gone, [](Event&) { FAIL() << "a dead listener heard it"; }});
  source->dispatch(Tapped(7));
  EXPECT_EQ(one->heard, 7);
  EXPECT_EQ(late, 0);
  source->dispatch(Tapped(7));
  EXPECT_EQ(one->heard, 7);
  EXPECT_EQ(late, 1);
}

}  // namespace
}  // namespace bg

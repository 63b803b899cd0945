/*
 * Tests the registry that wraps event listeners: adding, finding and removing them under a
 * dispatcher's name, and running them inside a named zone. An Ear counts what it hears and the
 * tests ring a bell to see which registrations are still alive. The registry and the dispatcher
 * itself must agree, so both are asked after a removal.
 */
#include "framework/timers/listeners.h"

#include "framework/errors/error_handler.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
class Ear : public Object {
 public:
  // Keeps the stack trace as it is during the call, since the zone exists just while the listener
  // runs.
  void hear() {
    ++heard;
    zones = ErrorHandler::getStackTraces();
  }
  void shout() { ++heard; }
  int heard = 0;
  std::string zones;
};

class Listeners : public ReportTest {
 protected:
  const Ref<EventDispatcher> bell = make<EventDispatcher>();
  const Ref<Ear> ear = make<Ear>();
};

TEST_F(Listeners, RunInAZoneAndRegisterOncePerType) {
  RT3_vs_RT2::myAddEventListener("bell", bell, "ring", {ear, &Ear::hear});
  // Three registrations are refused: the same function twice for one type, a second name for a
  // dispatcher that already has one, and an empty type. Another function for the same type is
  // accepted, so one ring counts twice.
  EXPECT_THROW(RT3_vs_RT2::myAddEventListener("bell", bell, "ring", {ear, &Ear::hear}), Error);
  EXPECT_THROW(RT3_vs_RT2::myAddEventListener("other", bell, "ring", {ear, &Ear::shout}), Error);
  EXPECT_THROW(RT3_vs_RT2::myAddEventListener("bell", bell, "", {ear, &Ear::shout}), Error);
  RT3_vs_RT2::myAddEventListener("bell", bell, "ring", {ear, &Ear::shout});
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 2);
  EXPECT_EQ(ear->zones, "\tbell for event ring,t:,0,args=,ring");
  EXPECT_THAT(RT3_vs_RT2::listenersLog(),
              HasSubstr("1 occurrences of: bell with listeners: ring(2)"));
}

TEST_F(Listeners, AreRemovedOneByOneOrAllAtOnce) {
  RT3_vs_RT2::myAddEventListener("bell", bell, "ring", {ear, &Ear::hear});
  RT3_vs_RT2::myAddEventListener("bell", bell, "stop", {ear, &Ear::shout});
  RT3_vs_RT2::myRemoveEventListener("bell", bell, "ring", {ear, &Ear::hear});
  EXPECT_THROW(RT3_vs_RT2::myRemoveEventListener("bell", bell, "ring", {ear, &Ear::hear}), Error);
  // The function must match as well as the type: hear was never registered for "stop", so this
  // throws and shout stays.
  EXPECT_THROW(RT3_vs_RT2::myRemoveEventListener("bell", bell, "stop", {ear, &Ear::hear}), Error);
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 0);
  EXPECT_TRUE(RT3_vs_RT2::myHasEventListener(*bell, "stop", {ear, &Ear::shout}));
  // Removing everything works without a name, and the call at the end shows that it also accepts a
  // dispatcher with nothing left to remove.
  RT3_vs_RT2::myRemoveAllEventListeners(nullptr, bell);
  EXPECT_FALSE(RT3_vs_RT2::myHasAnyEventListener(*bell));
  EXPECT_FALSE(bell->hasListeners("stop"));
  RT3_vs_RT2::myRemoveAllEventListeners("any name", bell);
}

TEST_F(Listeners, MayRemoveThemselvesWhileTheyRun) {
  // The listener goes on to use its captured fixture after removing itself, so the dispatch has to
  // keep the running function alive. The second ring then finds nobody, which leaves the count at
  // 1.
  RT3_vs_RT2::myAddEventListener("bell", bell, "ring", {ear, [this] {
                                                          RT3_vs_RT2::myRemoveAllEventListeners(
                                                              "bell", bell);
                                                          ear->hear();
                                                        }});
  bell->dispatch(Event("ring"));
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 1);
}

}  // namespace
}  // namespace bg

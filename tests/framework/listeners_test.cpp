#include "framework/timers/listeners.h"

#include "framework/errors/error_handler.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
using namespace RT3_vs_RT2;

class Ear : public Object {
 public:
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
  myAddEventListener("bell", bell, "ring", {ear, &Ear::hear});
  EXPECT_THROW(myAddEventListener("bell", bell, "ring", {ear, &Ear::hear}), Error);
  EXPECT_THROW(myAddEventListener("other", bell, "ring", {ear, &Ear::shout}), Error);
  EXPECT_THROW(myAddEventListener("bell", bell, "", {ear, &Ear::shout}), Error);
  myAddEventListener("bell", bell, "ring", {ear, &Ear::shout});
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 2);
  EXPECT_EQ(ear->zones, "\tbell for event ring,t:,0,args=,ring");
  EXPECT_THAT(listenersLog(), HasSubstr("1 occurrences of: bell with listeners: ring(2)"));
}

TEST_F(Listeners, AreRemovedOneByOneOrAllAtOnce) {
  myAddEventListener("bell", bell, "ring", {ear, &Ear::hear});
  myAddEventListener("bell", bell, "stop", {ear, &Ear::shout});
  myRemoveEventListener("bell", bell, "ring", {ear, &Ear::hear});
  EXPECT_THROW(myRemoveEventListener("bell", bell, "ring", {ear, &Ear::hear}), Error);
  EXPECT_THROW(myRemoveEventListener("bell", bell, "stop", {ear, &Ear::hear}), Error);
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 0);
  EXPECT_TRUE(myHasEventListener(*bell, "stop", {ear, &Ear::shout}));
  myRemoveAllEventListeners(nullptr, bell);
  EXPECT_FALSE(myHasAnyEventListener(*bell));
  EXPECT_FALSE(bell->hasListeners("stop"));
  myRemoveAllEventListeners("any name", bell);
}

TEST_F(Listeners, MayRemoveThemselvesWhileTheyRun) {
  myAddEventListener("bell", bell, "ring", {ear, [this] {
                                              myRemoveAllEventListeners("bell", bell);
                                              ear->hear();
                                            }});
  bell->dispatch(Event("ring"));
  bell->dispatch(Event("ring"));
  EXPECT_EQ(ear->heard, 1);
}

}  // namespace
}  // namespace bg

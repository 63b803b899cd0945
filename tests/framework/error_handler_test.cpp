/*
 * Checks how ErrorHandler watches over zones of code and over named timers, on a clock that the
 * tests wind by hand. Each zone entered through catchErrors compares the time with that of the
 * last one, and too long a gap counts as a freeze, which is logged and, if longer still, reported.
 * Zones share their state through ErrorHandler::shared, so the tests set its fields to choose
 * where a gap begins and whether a report may go out. The timer tests count ticks with a Calls
 * object and look at what the handler lists as waiting.
 */
#include "framework/errors/error_handler.h"

#include "framework/timers/my_timeout.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

class Zones : public ReportTest {
 protected:
  // An empty zone is enough to make the handler measure the gap since the last one.
  static void enter() {
    ErrorHandler::catchErrors("zone", [] {});
  }
  static ErrorHandler::Shared& shared() { return *ErrorHandler::shared; }
  static int freezes() {
    const std::string traces = StaticFunctions::getTraces();
    int count = 0;
    // Each search starts one past the last hit, so the loop moves on and ends at npos. The count
    // covers all traces so far, not just the new ones.
    for (auto at = traces.find("Vexel Freeze"); at != traces.npos; ++count) {
      at = traces.find("Vexel Freeze", at + 1);
    }
    return count;
  }
};

TEST_F(Zones, DetectAFreeze) {
  enter();
  clock().wind(20000);
  enter();
  EXPECT_EQ(freezes(), 0) << "nobody has asked for it yet";

  std::int32_t heard = 0;
  shared().FREEZE_CALLBACK = [&](std::int32_t gap) { heard = gap; };
  // Starts the gap here, so the 20000 wound above do not count.
  shared().LAST_CATCH_ERRORS_ON = static_cast<std::int32_t>(clock().now());
  clock().wind(10000);
  enter();
  EXPECT_EQ(freezes(), 0);
  // The limit is exclusive: 10000 passes and 10001 is a freeze. The gap runs from the last zone,
  // so the callback hears 10001 and not 20001, and the log gives it as 10 whole seconds.
  clock().wind(10001);
  enter();
  EXPECT_EQ(freezes(), 1);
  EXPECT_EQ(heard, 10001);
  EXPECT_EQ(shared().LAST_FROZE_ON, clock().now());
  EXPECT_THAT(StaticFunctions::getTraces(),
              HasSubstr(R"(["Vexel Freeze no. ",1," for ",10," seconds"])"));
}

TEST_F(Zones, ReportALongFreezeOnce) {
  // Stamps the present as the last zone, so that each gap is exactly the one given, then returns
  // the report, or an empty string if there is none.
  const auto freeze = [this](std::int32_t gap) {
    shared().LAST_CATCH_ERRORS_ON = static_cast<std::int32_t>(clock().now());
    clock().wind(gap);
    enter();
    return expectReport();
  };
  shared().IGNORE_FREEZE_BUG = true;
  // This gap would be long enough for a report and is just short of the 300000 that ends them all,
  // so the silence is due to IGNORE_FREEZE_BUG.
  EXPECT_EQ(freeze(299999), "");
  shared().IGNORE_FREEZE_BUG = false;
  EXPECT_EQ(freeze(70000), "");
  EXPECT_EQ(freeze(70001), "The vexel froze!");
  EXPECT_EQ(freeze(299999), "") << "one report in a run";
  // Without this reset the earlier report would keep the flag true, and the last check would prove
  // nothing.
  shared().didReportError = false;
  EXPECT_EQ(freeze(300000), "");
  EXPECT_TRUE(shared().didReportError) << "such a gap ends all reports";
}

// Counts its calls, and is an Object so that callbacks can be bound to it.
class Calls : public Object {
 public:
  void add() { ++count; }
  int count = 0;
};

TEST_F(Zones, RunTheHookAfterEachAndLeaveTheirNameOnAnError) {
  const auto hook = make<Calls>();
  shared().DO_AFTER_CATCH = {hook, &Calls::add};
  ErrorHandler::catchErrors("outer", [] { enter(); });
  // The inner zone and the outer one each run the hook once.
  EXPECT_EQ(hook->count, 2);

  const auto fail = [] {
    ErrorHandler::catchErrors(
        "failing", [] { throw Error("x"); }, valuesOf(1, "a"));
  };
  EXPECT_THROW(fail(), Error);
  // A zone left by an error skips the hook, and its name and arguments stay on the stack.
  EXPECT_EQ(hook->count, 2);
  EXPECT_EQ(ErrorHandler::getStackTraces(), "\tfailing,t:,0,args=,1,a");
  enter();

  // The error is caught inside a zone that then ends normally, with the name of the failed one
  // left behind, and this mismatch is reported.
  ErrorHandler::catchErrors("catching", [&] { EXPECT_THROW(fail(), Error); });
  EXPECT_THAT(expectReport(), HasSubstr("BAD stack behaviour"));

  for (int i = 0; i < 300; ++i) EXPECT_THROW(fail(), Error);
  enter();
  const std::string left = ErrorHandler::getStackTraces();
  // Line breaks stand between entries, so 100 entries have 99 of them.
  EXPECT_EQ(std::count(left.begin(), left.end(), '\n'), 99) << "only the newest 100 stay";
}

class NamedTimers : public ReportTest {
 protected:
  // Declared before add, which is built from it.
  const Ref<Calls> calls = make<Calls>();
  const Callback<> add{calls, &Calls::add};
};

TEST_F(NamedTimers, RunUntilTheyAreCleared) {
  MyTimeout timeout("once");
  MyInterval interval("often");
  timeout.start({calls, [] { FAIL() << "a new start takes the place of the last"; }}, 50);
  // Takes over from the start at 50, which would fail the test if it still fired.
  timeout.start(add, 100);
  clock().wind(1000);
  EXPECT_EQ(calls->count, 1);
  timeout.clear();
  timeout.start(add, 100);
  timeout.clear();

  interval.start(add, 100);
  clock().wind(1000);
  // One call from the timeout and ten from the interval, at 100 to 1000. A twelfth would mean that
  // the cleared timeout had fired.
  EXPECT_EQ(calls->count, 11);
  interval.clear();
  clock().wind(1000);
  EXPECT_EQ(calls->count, 11);
}

TEST_F(NamedTimers, AreListedWhileTheyWait) {
  const auto timer = ErrorHandler::myTimeout("ping", add, 100);
  ErrorHandler::myInterval("poll", add, 100);
  EXPECT_THAT(
      ErrorHandler::getOngoingTimers(),
      HasSubstr(
          "ongoingIntervals:\n\t[\"poll\",100]\n\n\nMy ongoingTimeouts:\n\n\t[\"ping\",100]"));
  EXPECT_THAT(RT3_Timer::getTimersLog(),
              HasSubstr("1 occurrences of: ping every 100 millis, WITH listeners RUNNING 0/1"));
  // The name has to match the timer, even when the timer itself is still waiting.
  EXPECT_THROW(ErrorHandler::myClearTimeout("pong", timer), Error);
  clock().wind(100);
  EXPECT_TRUE(timer->removed());
  // Once it has fired, a timeout can be neither cleared nor started again. A delay of 0 is refused
  // as well.
  EXPECT_THROW(ErrorHandler::myClearTimeout("ping", timer), Error);
  EXPECT_THROW(timer->start(), Error);
  EXPECT_THROW(ErrorHandler::myTimeout("now", add, 0), Error);
  EXPECT_THAT(ErrorHandler::getOngoingTimers(), Not(HasSubstr("ping")));
}

TEST_F(NamedTimers, EndWithTheirOwnerAndOutliveAnError) {
  Ref<Calls> owner = make<Calls>();
  ErrorHandler::myInterval("gone", {owner, &Calls::add}, 100);
  ErrorHandler::myInterval("failing",
                           {calls,
                            [this] {
                              calls->add();
                              throw Error("bad tick");
                            }},
                           100);
  // The callback does not keep its target alive, so dropping the owner ends this interval.
  owner = nullptr;
  clock().wind(200);
  // Each tick counts before it throws, so 2 shows that the interval went on after its first error.
  EXPECT_EQ(calls->count, 2);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(expectError(), "bad tick");
  EXPECT_THAT(ErrorHandler::getOngoingTimers(), Not(HasSubstr("\"gone\"")));
}

}  // namespace
}  // namespace bg

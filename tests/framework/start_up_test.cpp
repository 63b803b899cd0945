/*
 * Starts the framework's memory and freeze watch and reads the collected traces back as text, then
 * checks that a setting which is not listed is refused. Winding the clock drives the intervals.
 */
#include "framework/start_up.h"

#include "framework/errors/error_handler.h"
#include "framework/logs/logger.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

class StartUp : public ReportTest {};

TEST_F(StartUp, WatchesMemoryAndFreezesFromItsFirstCall) {
  StaticFunctions::allowDomains();
  // A repeated call must not start a second interval: the list expected below ends after one.
  StaticFunctions::allowDomains();
  clock().wind(11000);
  const std::string traces = StaticFunctions::getTraces();
  EXPECT_THAT(traces, HasSubstr("\"FPS: \",18]"));
  EXPECT_THAT(traces, HasSubstr("My ongoingIntervals:\n\t[\"logMemoryInterval\",5000]\n\n"));
  EXPECT_THAT(traces, Not(HasSubstr("Vexel Freeze")));

  ErrorHandler::shared->FREEZING_BUCKETS_MILLI = 1000;  // less than the gap between two checks
  clock().wind(5000);
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("Vexel Freeze no. "));
}

TEST_F(StartUp, SetsNothingThatIsNotOnTheList) {
  // The key names a class and a field; the refusal leaves the field false and is written to the
  // traces.
  StaticFunctions::performReflectionFromObject(
      {{"REFLECTION_framework::Logger.TURN_OFF_ALL", "true"}, {"other", "x"}});
  EXPECT_FALSE(Logger::all->TURN_OFF_ALL);
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr(" cannot be set"));
}

}  // namespace
}  // namespace bg

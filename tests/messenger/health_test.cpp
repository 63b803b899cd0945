/*
 * Checks how memory sizes are written, how frame rates follow from requested frames, and what a
 * crash diary keeps. A second service made in the same world reads what the first one stored.
 */
#include "app/services/cookie.h"
#include "messenger/health/crash_analysis_service.h"
#include "messenger/health/fps.h"
#include "messenger/health/memory_wrapper.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

using Health = WorldTest;

TEST_F(Health, MemoryIsWrittenInWholeUnits) {
  // Both units are rounded down: 4 MB take 4,194,304 bytes, and the remaining 805,696 bytes hold
  // 786 whole KB.
  EXPECT_EQ(MemoryWrapper::format(5'000'000), "4 MB 786 KB");
  EXPECT_EQ(MemoryWrapper::format(1'048'576), "1 MB 0 KB");
  EXPECT_EQ(MemoryWrapper::format(1023), "0 MB 0 KB");
}

TEST_F(Health, TheFrameRateIsAveragedOverWindows) {
  const auto fps = make<FPS>();
  const auto playWindow = [&](std::int64_t period) {
    // The loop ends only when a finished window changes the rate, so two windows in a row need
    // different periods.
    for (const double last = fps->currentFrameRate(); fps->currentFrameRate() == last;) {
      clock().wind(period);
      world().frames().request();
      clock().wind(0);
    }
  };
  playWindow(50);
  EXPECT_NEAR(fps->currentFrameRate(), 20, 1);
  playWindow(100);
  EXPECT_NEAR(fps->currentFrameRate(), 10, 1);
  // The mean of the two windows, (20 + 10) / 2.
  EXPECT_NEAR(fps->averageFrameRate(), 15, 1);
}

TEST_F(Health, ALongDiaryKeepsItsFirstAndLatestEntries) {
  const auto diary = make<CrashAnalysisService>();
  for (int entry = 0; entry < 1500; ++entry) diary->trackEvent("Memory");
  diary->writeData();
  const List<CrashEntry> kept = make<CrashAnalysisService>()->crashData();
  EXPECT_EQ(kept.size(), CrashAnalysisService::MAX_ENTRIES);
  EXPECT_EQ(kept.first().id, 0);
  EXPECT_EQ(kept.last().id, 1499);
}

TEST_F(Health, AnUnreadableDiaryIsNoCrash) {
  // None of these shapes is a list of entries, the last one being a list of other things.
  for (const Value& stored : List<Value>{"text", 7, Dict{{"id", 1}}, List<Value>{1, "two"}}) {
    Cookie::write(Cookie::CRASH_LOG, stored);
    EXPECT_TRUE(make<CrashAnalysisService>()->crashData().isNull());
  }
}

}  // namespace
}  // namespace bg

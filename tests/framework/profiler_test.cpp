/*
 * Tests the statistics collector and the profiler built around nested, named sections. Sections
 * form a stack: time spent in an inner one counts towards the whole time of the outer one but not
 * towards its own. The hand-wound clock makes every duration exact.
 */
#include "framework/logs/profiler.h"

#include "framework/logs/logger.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;

TEST(StatGather, CountsIntoBuckets) {
  StatGather stats(50, 5);
  EXPECT_EQ(stats.getAvgStr(), "0");
  // Samples outside the range fall into the end buckets: -7 joins 0 and 49 in the first, and 250
  // and 1000 join 249 in the last. Figures are cut, not rounded: 3 of 7 is 42%, and 1591 / 7 is
  // 227.28.
  for (const int sample : {0, 49, 50, 249, 250, 1000, -7}) stats.add(sample);
  EXPECT_EQ(stats.getBuckets(), "42% 14% 0% 0% 42%");
  EXPECT_EQ(stats.toString(),
            "avg=227.28 min=-7 max=1000 count=7 bucketSize=50 buckets=3, 1, 0, 0, 3");
}

class Sections : public WorldTest {};

TEST_F(Sections, HaveTheirOwnTimeLessThatOfInnerOnes) {
  Profiler::started("outer");
  clock().wind(10);
  Profiler::measure("inner", [this] { clock().wind(30); });
  clock().wind(5);
  Profiler::ended("outer");
  clock().wind(100);
  Profiler::started("outer");
  Profiler::started("forgotten");
  // Ending outer also closes the section still open inside it.
  Profiler::ended("outer");
  Profiler::ended("nowhere");

  const std::string table = Profiler::table();
  EXPECT_THAT(table, HasSubstr("out of 3 methods."));
  const auto row = [&](const std::string& name) {
    // Skips the line break and the 61 characters of the name column, then squeezes the padding of
    // the nine numbers to single spaces.
    std::string cells = table.substr(table.find("\n" + name + " ") + 1 + 61);
    cells.resize(90);
    cells.erase(std::unique(cells.begin(), cells.end(),
                            [](char a, char b) { return a == ' ' && b == ' '; }),
                cells.end());
    return cells;
  };
  // Count; sum, average, maximum and minimum of the own time, then of all.
  EXPECT_EQ(row("outer"), "2 15 7.5 15 0 45 22.5 45 0 ");
  EXPECT_EQ(row("inner"), "1 30 30 30 30 30 30 30 30 ");
  EXPECT_EQ(row("ALL (special)"), "2 45 22.5 45 0 100 50 100 0 ");
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("stack became empty when called"));
}

}  // namespace
}  // namespace bg

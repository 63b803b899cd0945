/*
 * Measures nested sections of code and shows the totals as a table. started() pushes a section on
 * a stack and ended() pops it, so calls must be paired by name and properly nested. Self time
 * excludes nested sections and cumulative time includes them. A special entry collects the time
 * inside outermost sections as self time and the time between them as cumulative time.
 */
#include "framework/logs/profiler.h"

#include "framework/logs/logger.h"
#include "framework/texts.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <deque>
#include <map>

namespace bg {

namespace {

constexpr std::int32_t NAME_LEN = 60;
constexpr std::int32_t DATA_LEN = 9;
/// Errors leave sections open; beyond this many the oldest are dropped.
constexpr std::size_t MAX_OPEN = 1000;

struct StatEntry {
  StatGather selfTime = Profiler::createStatGather();
  StatGather cumulativeTime = Profiler::createStatGather();
};

struct Open {
  std::string name;
  std::int64_t cumulativeStarted;
  std::int64_t selfStarted;
  std::int64_t selfTotal = 0;
};

void addTime(StatGather& stats, std::int64_t milliseconds) {
  stats.add(static_cast<std::int32_t>(milliseconds));
}

struct Measurements {
  Measurements() { main.live(&Profiler::table); }

  std::map<std::string, StatEntry, std::less<>> stats;
  // Refers into the map above, so it must be declared after it. Inserting other names does not
  // move a map's entries, which keeps the reference valid.
  StatEntry& all = stats["ALL (special)"];
  std::deque<Open> stack;
  // The first outermost section counts the time since this object was made as time between
  // sections.
  std::int64_t codeFinishedOn = World::now();
  Logger main{"ProfilerEntries", 2};
  Logger errors{"ProfilerErrors", 10};
};
const PerWorld<Measurements> measurements{};

std::string cells(const std::vector<Text>& texts) {
  std::string row;
  for (const Text& text : texts) row += StaticFunctions::suffixSpaces(text, DATA_LEN);
  return row;
}

}  // namespace

void Profiler::started(std::string_view name) {
  Measurements& open = *measurements;
  const std::int64_t time = World::now();
  if (open.stack.empty()) {
    addTime(open.all.cumulativeTime, time - open.codeFinishedOn);
  } else {
    // The enclosing section's self time stops here, and ended() restarts it by setting
    // selfStarted.
    open.stack.back().selfTotal += time - open.stack.back().selfStarted;
  }
  if (open.stack.size() == MAX_OPEN) open.stack.pop_front();
  open.stack.push_back({std::string(name), time, time});
}

void Profiler::ended(std::string_view name) {
  Measurements& open = *measurements;
  // Sections left open by an error are discarded without being measured until the name matches. If
  // A, B and C are open, ended("A") drops C and B and then measures A. A name that is not open
  // empties the stack and records nothing.
  while (!open.stack.empty() && open.stack.back().name != name) {
    open.errors.info("The top of stack is ", open.stack.back().name,
                     " when called 'ended' with name=", name);
    open.stack.pop_back();
  }
  if (open.stack.empty()) {
    open.errors.info("stack became empty when called 'ended' with name=", name);
    return;
  }
  const Open section = std::move(open.stack.back());
  open.stack.pop_back();
  const std::int64_t time = World::now();
  StatEntry& stats = open.stats[section.name];
  // If A runs from 0 to 50 and B inside it from 10 to 30, A has saved 10 when B starts and resumes
  // at 30. A's self time is then 10 + 50 - 30 = 30 and its cumulative time 50, while B gets 20 for
  // both.
  addTime(stats.selfTime, section.selfTotal + time - section.selfStarted);
  addTime(stats.cumulativeTime, time - section.cumulativeStarted);
  if (!open.stack.empty()) {
    open.stack.back().selfStarted = time;
    return;
  }
  // Only an outermost section gets here, so nested time is not counted twice in the special entry.
  addTime(open.all.selfTime, time - section.cumulativeStarted);
  open.codeFinishedOn = time;
}

Text Profiler::table() {
  using StaticFunctions::suffixSpaces;
  std::vector<const std::pair<const std::string, StatEntry>*> rows;
  for (const auto& entry : measurements->stats) rows.push_back(&entry);
  // Largest self time first; the stable sort leaves equal sums in the map's name order.
  std::stable_sort(rows.begin(), rows.end(), [](const auto* one, const auto* other) {
    return one->second.selfTime.getSum() > other->second.selfTime.getSum();
  });

  std::string text = "\n\tShowing the running times (in milliseconds) of " +
                     std::to_string(SHOW_TOP_X) + " out of " + std::to_string(rows.size()) +
                     " methods.\n" + suffixSpaces("", NAME_LEN);
  text += cells({"", "| self ", "time", "", "   | ", "| cumulative ", "time", ""});
  text += " | Buckets of " + std::to_string(BUCKET_SIZE) + " milliseconds\n";
  text += suffixSpaces("name", NAME_LEN);
  text += cells({"count", "|sum", "avg", "max", "min|", "|sum", "avg", "max", "min|"});
  text += "selfBuckets\t\t\tcumulativeBuckets\n";
  text +=
      "ALL (sepcial) uses 'self time' for the CODE time, and 'cumulative time' for the GRAPHICS "
      "rendering (and quite) time\n";
  // Cut only now, because the heading above reports the full number of rows.
  rows.resize(std::min(rows.size(), SHOW_TOP_X));
  for (const auto* row : rows) {
    const auto& [self, cumulative] = row->second;
    // One count serves both halves of a row, since ended() adds a self and a cumulative time
    // together. For the special entry it is the number of finished outermost sections.
    text += suffixSpaces(row->first, NAME_LEN) + cells({std::to_string(self.getCount())});
    for (const StatGather& stats : {self, cumulative}) {
      text += cells({std::to_string(stats.getSum()), stats.getAvgStr(),
                     std::to_string(stats.getMax()), std::to_string(stats.getMin())});
    }
    text += self.getBuckets() + "\t" + cumulative.getBuckets() + "\n";
  }
  return text;
}

}  // namespace bg

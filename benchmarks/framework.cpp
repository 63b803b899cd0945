/*
 * Times logging and the printing and parsing of a large JSON tree. The work runs inside a World on
 * the system clock. Test data is built before the timed loop, so the results cover the operation
 * alone.
 */
#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

namespace bg {
namespace {

void logTwoValues(benchmark::State& state) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    Logger log("Benchmark", 100);
    std::int32_t count = 0;
    // Counting up gives each call a different value to print.
    for (auto _ : state) log.info("count=", ++count);
  });
}
BENCHMARK(logTwoValues);

/// About 1 MB of user and table records.
Value tree() {
  std::vector<Value> entries;
  for (int i = 0; i < 9000; ++i) {
    // The entries mix whole numbers, fractions, text, null, flags and nested containers, so one
    // run covers many kinds of value.
    entries.push_back(Dict{{"user_id", 100000 + i},
                           {"name", "player number " + std::to_string(i)},
                           {"rating", i / 7.0},
                           {"seats", List<Value>{i, nullptr, true}},
                           {"info", Dict{{"avatar", "x"}}}});
  }
  return List<Value>(std::move(entries));
}

void printTree(benchmark::State& state) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    const Value value = tree();
    std::size_t size = 0;
    for (auto _ : state) size = QDRJSON::stringify(value).size();
    state.counters["bytes"] = static_cast<double>(size);
  });
}
BENCHMARK(printTree)->Unit(benchmark::kMillisecond);

void parseTree(benchmark::State& state) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    // Printed once up front, so that the loop measures parsing alone.
    const Text text = QDRJSON::stringify(tree());
    for (auto _ : state) benchmark::DoNotOptimize(QDRJSON::parse(text));
  });
}
BENCHMARK(parseTree)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg

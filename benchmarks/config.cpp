#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <sstream>

namespace bg {
namespace {

void load(benchmark::State& state, const std::string& document) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    for (auto _ : state) {
      StaticConfig->config = fromJson<XML_root>(parseJson(document)).config;
      StaticConfig->loaded();
    }
  });
}

/// The local server's document, from its text until the whole app can use it.
void loadConfiguration(benchmark::State& state) {
  std::ostringstream text;
  text << std::ifstream("localserver/data/config.json").rdbuf();
  load(state, text.str());
}
BENCHMARK(loadConfiguration)->Unit(benchmark::kMillisecond);

void loadSmallestConfiguration(benchmark::State& state) {
  load(state, "{}");
}
BENCHMARK(loadSmallestConfiguration)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg

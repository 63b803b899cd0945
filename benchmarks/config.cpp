/*
 * Times how long a configuration takes from JSON text to a loaded StaticConfig. The full document
 * and an empty object go through the same steps, so the second shows the cost that remains without
 * content.
 */
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/storage/beside_program.h"
#include "runtime/storage/folder.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

#include <string_view>

namespace bg {
namespace {

void load(benchmark::State& state, std::string_view document) {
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
  // The file is read once, before timing. Its temporary bytes last until load returns, as the view
  // needs.
  load(state, charsOf(DiskFolder(besideProgram("localserver/data")).read("config.json")));
}
BENCHMARK(loadConfiguration)->Unit(benchmark::kMillisecond);

void loadSmallestConfiguration(benchmark::State& state) {
  load(state, "{}");
}
BENCHMARK(loadSmallestConfiguration)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg

#include "app/screens/screens.h"
#include "config/locations/level.h"
#include "lobby/start/board_loader.h"
#include "localserver/backend.h"
#include "runtime/display/stage.h"
#include "runtime/driver/driver.h"
#include "runtime/network/memory_network.h"
#include "runtime/world/world.h"
#include "shell/launch.h"

#include <benchmark/benchmark.h>

#include <optional>

namespace bg {
namespace {

/// The whole app on a tablet, in the lobby, with the first location's board in its cache.
class GuestInLobby {
 public:
  GuestInLobby() {
    app_.serve([] { Launch().start(); });
    for (const char* line :
         {"server tips?seen=all", "server popups?on=none", "until stateLogin.loginGuestBtn",
          "tap stateLogin.loginGuestBtn", "until location_1"}) {
      command(line);
    }
    app_.run([] { BoardLoader::getInstance()->load(Level::getFirst(), {}); });
    time_.wind(2000);
    draw();
  }
  ~GuestInLobby() {
    serverWorld_.run([this] { server_ = nullptr; });
  }

  /// The pauses take no time on the hand-wound clock; only the game screen is drawn.
  bool enterMatch() {
    command("tap location_1");
    const auto isThere = [] { return Screens::currentStateIs(Screens::GAME); };
    if (!time_.windUntil([&] { return app_.run(isThere); })) return false;
    draw();
    return true;
  }

 private:
  void draw() {
    app_.run([this] { app_.stage().draw(); });
  }

  void command(const Text& line) {
    bool isDone = false;
    const auto owner = make<EventDispatcher>();
    app_.run([&] { Driver::current().take(line, {owner, [&](const Text&) { isDone = true; }}); });
    time_.windUntil([&] { return isDone; });
  }

  HandClock time_;
  MemoryNetwork network_{time_};
  World serverWorld_{{.clock = time_, .network = &network_.join()}};
  Ref<local::Backend> server_ = serverWorld_.run([] { return make<local::Backend>(); });
  World app_{
      {.clock = time_, .network = &network_.join(), .width = 1400, .height = 1050, .dpi = 160}};
};

/// Must stay under 300 ms; the local server's work is included.
void fromTheTapToTheGameScreen(benchmark::State& state) {
  std::optional<GuestInLobby> guest;
  for (auto _ : state) {
    state.PauseTiming();
    guest.emplace();
    state.ResumeTiming();
    if (!guest->enterMatch()) return state.SkipWithError("No match began");
  }
}
BENCHMARK(fromTheTapToTheGameScreen)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg

#pragma once

#include "runtime/world/world.h"
#include "shell/launch.h"
#include "tests/support/devices.h"

#include <filesystem>
#include <functional>
#include <string>

namespace bg {

/// A condition for `TestApp::until` and `run`.
bool isInLobby();

/// One whole app in a flow test. What it is told to do lets time pass for all apps and the server.
/// A step that cannot be done throws, which fails the test and prints what the app shows.
class TestApp final {
 public:
  struct Options {
    TestDevice device = PHONE;          ///< the screen of the mobile edition
    Launch launch;                      ///< as the command line chooses it: `{.edition = "web"}`
    std::filesystem::path files;        ///< what it stores; empty: kept in memory
    std::function<void()> beforeStart;  ///< runs in its world
  };
  TestApp(HandClock& clock, Network& network, std::uint64_t seed, const Options& options);

  /// Runs one command of the driver, such as "type Hello", and returns what it printed.
  std::string command(const Text& line);
  /// Waits until the control can be tapped, 10 s at most, and taps it.
  void tap(const Text& control);
  /// Waits until the name or text shows, 10 s at most.
  void see(const Text& nameOrText);
  /// Waits until the condition, which runs in the app's world, holds.
  void until(const std::function<bool()>& condition, std::int64_t milliseconds = 60000);
  /// Waits for an error report or uncaught error that contains the text, and accepts it.
  void expectReport(const Text& text) { command("expect " + text); }

  bool sees(const Text& nameOrText);
  bool canTap(const Text& control);

  /// Runs code in the app's world: `ann.run([] { return Globals->userId; })`.
  template <class Function>
  decltype(auto) run(Function&& function) {
    return world_.run(std::forward<Function>(function));
  }
  World& world() { return world_; }

 private:
  [[noreturn]] void fail(const std::string& problem);

  HandClock& clock_;
  World world_;
};

}  // namespace bg

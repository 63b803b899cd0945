#pragma once

#include "localserver/backend.h"
#include "runtime/network/memory_network.h"
#include "tests/flows/test_app.h"
#include "tests/support/long_runs.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <vector>

namespace bg {

/// Whole apps and the local server in one process, on a hand-wound clock and a network in memory
/// that delays each message as phone networks do: by 20 to 150 ms, and in long runs by 100 to 600.
/// An uncaught error, an error report or a protocol violation fails the test unless it was
/// expected.
///
///     TestApp& ann = startApp({.device = TABLET});
///     ann.tap("stateLogin.loginGuestBtn");
///     ann.see("Loading");
class FlowTest : public ::testing::Test {
 protected:
  explicit FlowTest(std::uint64_t seed = 1);
  ~FlowTest() override;
  void TearDown() override;

  /// Starts one more app, on a device of its own.
  TestApp& startApp(const TestApp::Options& options = {});
  /// Starts one more app and signs in as a guest, who then stands in the lobby.
  TestApp& playerInLobby(const TestApp::Options& options = {});
  /// The same for a player who signs in with the messenger. All such players are contacts.
  TestApp& messengerPlayerInLobby(const TestApp::Options& options = {});
  /// Ends an app as a killed process ends.
  void kill(TestApp& app);

  /// Ends the server in order, and starts it again with the accounts that the file keeps.
  void restartServer(const std::filesystem::path& accounts);

  /// Lets time pass until all requests are answered, and the popups that they opened stand still.
  void settle();
  /// Takes the delays away, for a test that needs an exact moment.
  void quietLink() { network_.setConditions({}); }

  /// Runs code in the server's world: `onServer([](local::Backend& server) { ... })`.
  template <class Function>
  decltype(auto) onServer(Function&& function) {
    return serverWorld_.run([&]() -> decltype(auto) { return function(*backend_); });
  }
  /// Gives the API an order; one without a user waits for the next player who signs in.
  void order(const Text& name, const Dict& fields);
  /// The protocol violations that the server has seen since the last call.
  std::vector<Text> takeViolations();

  HandClock& clock() { return clock_; }
  MemoryNetwork& network() { return network_; }

 private:
  std::uint64_t seed_;
  HandClock clock_;
  MemoryNetwork network_{clock_, seed_ + 1000 * delaySeed()};
  World serverWorld_{{.clock = clock_, .network = &network_.join(), .seed = seed_}};
  Ref<local::Backend> backend_;
  std::vector<std::unique_ptr<TestApp>> apps_;
};

}  // namespace bg

#pragma once

#include "localserver/accounts/account.h"
#include "tests/flows/flow_test.h"

#include <functional>

namespace bg {

/// A flow test that takes players into matches at the first location, and plays them.
///
///     TestApp& ann = playerInBotMatch({.device = TABLET});
///     ann.command("match");
///
///     const auto [white, black] = playersInMatch();
///     playToTheEnd({white, black});
class MatchFlowTest : public FlowTest {
 protected:
  using Players = std::vector<std::reference_wrapper<TestApp>>;
  struct Pair {
    TestApp& white;  ///< moves first
    TestApp& black;
  };

  static constexpr const char* REGULAR = "wins=3&losses=2";
  static constexpr std::int32_t MIN_BET = 100;  ///< the stake at the first location

  using FlowTest::FlowTest;

  /// A guest in the lobby who has played before and has seen all tips.
  TestApp& regularInLobby(const TestApp::Options& options = {});
  /// The same for one who signs in with the messenger; `account` is the query of that order.
  TestApp& memberInLobby(const TestApp::Options& options, const Text& account = REGULAR);
  /// A regular guest, when the first turn of a match against the bot has begun.
  TestApp& playerInBotMatch(const TestApp::Options& options = {});
  /// Two such players, when the first turn of their match has begun.
  Pair playersInMatch(const TestApp::Options& one = {}, const TestApp::Options& other = {});

  /// Asks for a match at the first location, as a tap on it does.
  static void seekMatch(TestApp& app);
  /// Waits until the first turn has begun and the stake is agreed.
  static void waitForMatch(TestApp& app);

  /// Waits until one of the players has to roll, move or answer a double. Null when the match has
  /// ended for all of them.
  TestApp* nextToAct(const Players& players);
  /// Plays random moves and accepts every double.
  void playToTheEnd(const Players& players);

  static std::int32_t userIdOf(TestApp& app);
  /// As the server has them.
  local::Coins coinsOf(TestApp& app);
};

}  // namespace bg

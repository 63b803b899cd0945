#pragma once

#include "match/controller/bg_game.h"
#include "tests/support/view_test.h"

#include <deque>
#include <vector>

namespace bg {

/// Stands at the server's end of the controller's link. It confirms what the controller stores, a
/// frame later, and keeps all that it is told.
class ScriptedServer final : public LocalConnectionUser {
 public:
  ScriptedServer() : LocalConnectionUser(End::Container) {}

  void tell(const Record& callback);
  /// Confirms an entry as stored by that user.
  void confirm(std::int32_t userId, const Text& key, const Value& value);
  /// The values stored under a key, by the controller alone or by all clients.
  std::vector<Value> stored(const Text& key) const;

  Text toString() const override { return "ScriptedServer"; }

  std::int32_t seed = 0;
  std::vector<API_Transaction> transactions;
  std::vector<API_DoAllSetTurn> turns;
  List<PlayerMatchOver> result;  ///< null until the controller ends the match

 private:
  void gotMessage(const Record& message) override;
  void carryOut(const Record& request);
  void passNext();

  std::deque<Record> waiting_;
  bool isAnswerDue_ = false;
  std::vector<UserEntry> entries_;
};

/// The match controller with its board, without a game screen.
class ControllerTest : public ViewTest {
 protected:
  static constexpr std::int32_t ME = 1001;
  static constexpr std::int32_t OP = 1002;

  ControllerTest();
  ~ControllerTest() override;

  /// Starts a match and waits for its set-up. With one player it is against the bot.
  void start(const List<std::int32_t>& players, std::int32_t seed);
  void endMatch();
  /// Lets time pass until so many values are stored under the key.
  void waitFor(const Text& key, std::size_t count = 1);
  /// Rolls and plays the player's turn at random, and waits until it is confirmed.
  void playMyTurn();

  Ref<ScriptedServer> server_ = make<ScriptedServer>();
  Ref<BGGame> game_;
  List<std::int32_t> players_;
};

}  // namespace bg

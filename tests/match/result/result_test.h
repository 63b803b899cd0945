#pragma once

#include "popups/game_screen.h"
#include "tests/support/view_test.h"

namespace bg {

/// A game screen that records what its popups ask of it.
class RecordingGameScreen final : public Object, public GameScreen {
 public:
  bool isSingle() const override { return opponent->isBot; }
  Ref<User> getOpponent() const override { return opponent; }
  void sendRematchOffer() override { calls.emplace_back("rematch"); }
  void playAgain() override { calls.emplace_back("playAgain"); }
  void playDoubleOrNothing() override { calls.emplace_back("double"); }
  void exitGame() override { calls.emplace_back("exit"); }
  void closed() { calls.emplace_back("closed"); }

  Ref<User> opponent;
  std::vector<std::string> calls;
};

/// A test of the popups that follow a match.
class ResultTest : public ViewTest {
 protected:
  explicit ResultTest(const TestDevice& device = PHONE) : ViewTest(device) {
    loadSession();
    game_->opponent = User::staticGet(2002);
    game_->opponent->params.name = "Maximilian";
  }

  const Ref<RecordingGameScreen> game_ = make<RecordingGameScreen>();
  const Callback<> onClose_{game_, &RecordingGameScreen::closed};
};

}  // namespace bg

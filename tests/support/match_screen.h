#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "popups/game_screen.h"

namespace bg {

/// Stands in for the game screen, and counts how often it is asked to leave.
class MatchScreen final : public StateBase, public GameScreen {
 public:
  /// Makes a new one the current screen.
  static Ref<MatchScreen> enter() {
    const auto screen = make<MatchScreen>();
    Screens::add({Screens::SINGLE, Screens::GAME, [screen] { return screen; }});
    Screens::setState(Screens::SINGLE);
    return screen;
  }

  bool isGameInProgress() const override { return isPlaying; }
  void exitGame() override { ++exits; }

  bool isPlaying = false;
  int exits = 0;
};

}  // namespace bg

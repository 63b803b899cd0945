#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"

namespace bg {

/// What popups of earlier modules may ask of the game screen, which implements it.
class GameScreen {
 public:
  virtual ~GameScreen() = default;
  /// Null unless the current screen is a game screen.
  static Ref<GameScreen> current() { return Screens::getState().as<GameScreen>(); }

  /// Leaves the match for the lobby.
  virtual void exitGame() = 0;
};

}  // namespace bg

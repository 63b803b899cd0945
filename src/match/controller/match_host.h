#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"

namespace bg {

/// What the match controller asks of the game screen, which implements it.
class MatchHost {
 public:
  virtual ~MatchHost() = default;
  /// Null unless the current screen is a game screen.
  static Ref<MatchHost> current() { return Screens::getState().as<MatchHost>(); }

  /// Stops the move clock: the bot's move is about to be replayed.
  virtual void stopGameTimer() = 0;
  /// Whether the bot has enough coins to accept a double whatever its chances.
  virtual bool botAutoAcceptDouble() = 0;
};

}  // namespace bg

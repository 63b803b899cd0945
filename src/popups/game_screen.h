#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "config/user.h"

namespace bg {

/// What popups, the match controller and the shell may ask of the game screen. StateGame implements
/// all of it; the defaults let a test override only what it watches.
class GameScreen {
 public:
  virtual ~GameScreen() = default;
  /// Null unless the current screen is a game screen.
  static Ref<GameScreen> current() { return Screens::getState().as<GameScreen>(); }

  /// Whether the opponent is the bot.
  virtual bool isSingle() const { return false; }
  /// Whether the opponent is a person.
  virtual bool isMulti() const { return false; }
  virtual Ref<User> getOpponent() const { return nullptr; }
  /// True from the server's new-match message to its match-over message.
  virtual bool isGameInProgress() const { return false; }

  // During a match.

  /// Stops both clocks and the ticking until the next turn starts.
  virtual void stopGameTimer() {}
  /// Whether the bot is rich enough to accept a double whatever its chances.
  virtual bool botAutoAcceptDouble() const { return false; }
  /// Each player's stake, in coins.
  virtual std::int32_t currentBet() const { return 0; }
  /// Whether a stake change is waiting for the server's answer.
  virtual bool isChangeBetRequestPending() const { return false; }

  // After a match.

  /// Offers the same opponent another match.
  virtual void sendRematchOffer() {}
  /// Looks for a new opponent at the current location.
  virtual void playAgain() {}
  /// Plays one round for the winnings of the last match.
  virtual void playDoubleOrNothing() {}
  /// Leaves the match for the lobby, or for the tournament's bracket.
  virtual void exitGame() = 0;
};

}  // namespace bg

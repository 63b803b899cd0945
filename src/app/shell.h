#pragma once

#include "runtime/core/callback.h"

namespace bg {

/// What any part of the app may ask of the whole. The shell puts itself in here when it starts;
/// until then nothing happens.
class Shell : public Object {
 public:
  static Ref<Shell> instance();
  static void setInstance(const Ref<Shell>& shell);

  /// Ends the session and signs in anew.
  virtual void resetApp() {}
  /// The same, by a new page where there is one.
  virtual void reloadApp() {}

  /// Leaves the game connection, after an error that needs no new session.
  virtual void backToLobby() {}

  /// Whether the game screen shows a match that is not over.
  virtual bool isGameInProgress() const { return false; }

  /// Asks a guest to sign in.
  virtual void openLoginPopup() {}
  virtual void showUpdateVersion() {}
  /// Hides the notice that the player has moved up in a leaderboard.
  virtual void hideMovedUpNotification() {}
  /// Tells the player that the session has ended for lack of input.
  virtual void showIdlePopup() {}
  /// Calls back when the player wants to try again.
  virtual void showConnectionPopup(const Callback<>&) {}
  /// Tells the player whether a purchase succeeded.
  virtual void showPurchaseCompleteMessage(bool) {}
};

}  // namespace bg

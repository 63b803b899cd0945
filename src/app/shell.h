#pragma once

#include "runtime/core/callback.h"

namespace bg {

/// App-wide operations that any module may call. Main registers itself here at start-up; until then
/// they do nothing.
class Shell : public Object {
 public:
  static Ref<Shell> instance();
  static void setInstance(const Ref<Shell>& shell);

  /// Ends the session and signs in anew.
  virtual void resetApp() {}
  /// Like resetApp(), but through a page reload where there is a page.
  virtual void reloadApp() {}

  /// Leaves the game connection, after an error that needs no new session.
  virtual void backToLobby() {}

  /// Whether the game screen shows a match that is not over.
  virtual bool isGameInProgress() const { return false; }
  /// Whether the player's coins are needed for a stake or an entry fee that is not taken yet: from
  /// the search for an opponent until the match has its stake, and while that is being raised.
  virtual bool isStakePending() const { return false; }

  /// Asks a guest to sign in.
  virtual void openLoginPopup() {}
  virtual void showUpdateVersion() {}
  /// Hides the notice that the player has moved up in a leaderboard.
  virtual void hideMovedUpNotification() {}
  /// Tells the player that the session has ended for lack of input.
  virtual void showIdlePopup() {}
  /// Calls back when the player taps Retry.
  virtual void showConnectionPopup(const Callback<>&) {}
  /// Tells the player whether a purchase succeeded.
  virtual void showPurchaseCompleteMessage(bool) {}
};

}  // namespace bg

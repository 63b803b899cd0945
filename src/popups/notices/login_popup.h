#pragma once

#include "popups/popup.h"

namespace bg {

/// Invites a guest to sign in.
class LoginPopup final : public Popup {
 public:
  /// Signs a guest in. Success begins a new session, even after the popup has closed. A match or a
  /// tournament goes on as the guest's, and the session begins when the lobby opens.
  static void signIn();
  /// Whether a guest has signed in during a match, and plays on as one.
  static bool hasSignedIn();
  /// Begins that player's session. False if there is none.
  static bool renewSession();

  LoginPopup();
  void init() override;

 private:
  void login();
  void allowRetry();
};

}  // namespace bg

#pragma once

#include "popups/popup.h"

namespace bg {

/// Invites a guest to sign in. A sign-in that it began starts a new session, even after it closed.
class LoginPopup final : public Popup {
 public:
  LoginPopup();
  void init() override;

 private:
  void login();
  void allowRetry();
};

}  // namespace bg

/*
 * Signs a guest in and begins the new session at a moment that does not break up a match. One
 * object per world does the work, so a sign-in can finish after the popup is gone. If it succeeds
 * on a game, tournament or loading screen, the session waits until renewSession() is called; on
 * any other screen it begins at once.
 */
#include "popups/notices/login_popup.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/shell.h"

#include <algorithm>

namespace bg {

namespace {

/// Outlives the popup.
class PendingSignIn final : public Object {
 public:
  void begin() { social()->listen(SocialEvent::LOGIN_SUCCESS, {this, &PendingSignIn::succeeded}); }
  bool isWaiting() const {
    // The flag alone is not enough: someone who is no longer a guest, or has no access token, has
    // nothing to wait for.
    return isWaiting_ && Globals->isGuest && !social()->getAccessToken().empty();
  }
  void renewSession() {
    // Both flags change before the reset, so that whatever it runs finds a signed-in player and no
    // waiting session.
    isWaiting_ = false;
    Globals->isGuest = false;
    Shell::instance()->resetApp();
  }

 private:
  void succeeded() {
    social()->unlisten(SocialEvent::LOGIN_SUCCESS, {this, &PendingSignIn::succeeded});
    if (!Globals->isGuest) return;  // signed in elsewhere, which has begun the session
    constexpr const char* BUSY[] = {Screens::GAME, Screens::TOURNAMENT_TREE, Screens::LOAD};
    isWaiting_ = std::ranges::any_of(BUSY, Screens::currentStateIs);
    if (!isWaiting_) renewSession();
  }

  bool isWaiting_ = false;
};

const PerWorld<PendingSignIn> pendingSignIn;

}  // namespace

bool LoginPopup::hasSignedIn() {
  return pendingSignIn->isWaiting();
}

bool LoginPopup::renewSession() {
  // The first successful call clears the waiting flag, so a second one returns false.
  if (!hasSignedIn()) return false;
  pendingSignIn->renewSession();
  return true;
}

void LoginPopup::signIn() {
  pendingSignIn->begin();
  social()->login();
}

LoginPopup::LoginPopup() : Popup(assets()->newLoginPopup()) {}

void LoginPopup::init() {
  ui.text("title", I18n::getVar("PLEASE LOGIN"));
  ui.text("txt1", I18n::getVar("CLAIM A SPECIAL BONUS"));
  ui.text("txt2", I18n::getVar("COLLECT GIFTS AND FREEBIES EVERY DAY"));
  ui.text("txt3", I18n::getVar("PLAY WITH YOUR FRIENDS"));
  ui.button("login_btn", "loginPopup.loginBtn", {this, &LoginPopup::login});
  ui.button("close_btn", "loginPopup.closeBtn", {this, &Popup::removeMyself});
}

void LoginPopup::login() {
  if (!Globals->isGuest) return;
  if (hasSignedIn()) return removeMyself();  // another attempt could only lose it
  // Stays disabled while the attempt runs; failure or cancelling enables it again.
  ui.get<Button>("login_btn")->setEnabled(false);
  // The listeners come before signIn(), so that an outcome reported at once is not missed.
  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, &Popup::removeMyself});
  ui.on(social(), SocialEvent::LOGIN_FAILED, {this, &LoginPopup::allowRetry});
  ui.on(social(), SocialEvent::LOGIN_CANCELED, {this, &LoginPopup::allowRetry});
  signIn();
}

void LoginPopup::allowRetry() {
  ui.get<Button>("login_btn")->setEnabled(true);
}

}  // namespace bg

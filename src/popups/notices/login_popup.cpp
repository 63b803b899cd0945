#include "popups/notices/login_popup.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/shell.h"

namespace bg {

namespace {

/// Outlives the popup.
class PendingSignIn final : public Object {
 public:
  void begin() { social()->listen(SocialEvent::LOGIN_SUCCESS, {this, &PendingSignIn::succeeded}); }

 private:
  void succeeded() {
    social()->unlisten(SocialEvent::LOGIN_SUCCESS, {this, &PendingSignIn::succeeded});
    Globals->isGuest = false;
    Shell::instance()->resetApp();
  }
};

const PerWorld<PendingSignIn> signIn;

}  // namespace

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
  ui.get<Button>("login_btn")->setEnabled(false);
  signIn->begin();
  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, &Popup::removeMyself});
  ui.on(social(), SocialEvent::LOGIN_FAILED, {this, &LoginPopup::allowRetry});
  ui.on(social(), SocialEvent::LOGIN_CANCELED, {this, &LoginPopup::allowRetry});
  social()->login();
}

void LoginPopup::allowRetry() {
  ui.get<Button>("login_btn")->setEnabled(true);
}

}  // namespace bg

#include "shell/state_login.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/screens/state_machine.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "model/stats.h"
#include "popups/app_popups.h"
#include "popups/notices/failure_notice.h"
#include "runtime/device/device.h"
#include "runtime/display/drawing.h"
#include "runtime/display/stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace bg {

namespace {

/// The room that the tablet's logo, texts and buttons need.
constexpr Point TABLET_ART_SIZE{1400, 940};

/// A plain colour that is darker towards the edges.
Ref<Container> plainBackground(const Stage& stage) {
  const double right = stage.fullScreenWidth() / 2;
  const double bottom = stage.fullScreenHeight() / 2;
  const Rect all{-right, -bottom, 2 * right, 2 * bottom};
  const double glow = std::trunc(100 * all.width / 1024);

  auto background = make<Container>();
  Drawing& drawing = *background->drawing();
  drawing
      .fillGradient({0, -bottom}, {0, bottom},
                    {{0x4D057A}, {.colour = 0x7707A9, .place = 0.49}, {0x490475, 1, 1}})
      .rect(all);
  const std::pair<Point, Point> edges[] = {{{-right, 0}, {glow - right, 0}},
                                           {{right, 0}, {right - glow, 0}},
                                           {{0, -bottom}, {0, glow - bottom}},
                                           {{0, bottom}, {0, bottom - glow}}};
  for (const auto& [edge, inside] : edges) {
    drawing.fillGradient(edge, inside, {{0, 0.8}, {0, 0, 1}}).rect(all);
  }
  return background;
}

}  // namespace

void StateLogin::init() {
  StateBase::init();
  setAsset(assets()->newStateLogin());
  background_ = ui.art()->at(0);
  if (Environment::isMirvo() && Environment::isIOSDevice()) {
    ui.art()->remove(background_);
    background_ = plainBackground(*stage());
  }
  addAt(background_, 0);
  ui.button("login_btn", "stateLogin.loginBtn", {this, &StateLogin::loginClicked});
  ui.button("login_guest_btn", "stateLogin.loginGuestBtn", {this, &StateLogin::guestClicked});
  if (!Environment::isMirvo()) writeTexts();
  msm_ = ui.own(make<PopupManager>(createLayer()));
  hide();

  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, &StateLogin::load});
  ui.on(social(), SocialEvent::LOGIN_FAILED, {this, &StateLogin::loginFailed});
  ui.on(social(), SocialEvent::LOGIN_CANCELED, {this, &StateLogin::show});
  ui.onApp(AppEvent::LOCK_LOGIN_SCREEN, {this, &StateLogin::lock});
  ui.on(&World::current().device(), DeviceEvent::NETWORK_CHANGE,
        {this, &StateLogin::connectionChanged});
  checkConnection();
}

/// The background covers the whole screen, even a nearly square one. An iPad's port is not scaled
/// to the size of the tablet's art, so the art follows the port.
void StateLogin::setSize(std::int32_t width, std::int32_t height) {
  StateBase::setSize(width, height);
  cover(background_);
  if (!Environment::isTablet()) return;
  ui.art()->setScale(std::min(width / TABLET_ART_SIZE.x, height / TABLET_ART_SIZE.y));
}

void StateLogin::show() {
  ui.answer().end();
  ui.art()->setVisible(true);
}

/// The messenger's servers are asked now. If they stay silent, a late success is still taken.
void StateLogin::lock() {
  hide();
  ui.answer().begin({this, &StateLogin::noAnswer});
}

void StateLogin::noAnswer() {
  show();
  tellFailure();
}

void StateLogin::tellFailure() const {
  showFailureNotice(msm_);
}

void StateLogin::writeTexts() {
  const Text login = "Login with " + Globals->SOCIAL_NAME;
  ui.get<Button>("login_btn")->setLabel(I18n::getVar(login));
  ui.get<Button>("login_guest_btn")->setLabel(I18n::getVar("Play as a guest"));
  ui.text("title", I18n::getVar(login + " and:"));
  const std::pair<const char*, const char*> texts[] = {
      {"txt1", "CLAIM"},   {"txt1_1", "A SPECIAL BONUS"},
      {"txt2", "COLLECT"}, {"txt2_2", "GIFTS AND FREEBIES EVERY DAY"},
      {"txt3", "PLAY"},    {"txt3_3", "WITH YOUR FRIENDS"}};
  for (const auto& [field, text] : texts) {
    ui.text(field, I18n::getVar(text));
  }
}

void StateLogin::checkConnection() {
  if (!network_->connected()) return tellOffline();
  if (!std::exchange(isChecked_, true)) checkLogin();
}

/// When the network returns, the controller's popup closes by itself; this screen then has to
/// continue on its own.
void StateLogin::connectionChanged() {
  if (!AppPopups::instance()->msm()->isShowing()) checkConnection();
}

void StateLogin::tellOffline() {
  Shell::instance()->showConnectionPopup({this, &StateLogin::checkConnection});
}

void StateLogin::checkLogin() {
  if (!social()->isSocialAuthenticated()) return show();
  Stats->guestLoginBtnClicked = false;
  login();
}

/// Without a network nothing was decided, so the player is signed in when it is back. Only a
/// failure of the messenger's servers needs a notice: of others the player knows.
void StateLogin::loginFailed() {
  isChecked_ = network_->connected();
  ui.answer().isWaiting() ? noAnswer() : show();
}

void StateLogin::loginClicked() {
  if (!network_->connected()) return tellOffline();
  login();
}

void StateLogin::login() {
  Stats->loginBtnClicked = true;
  Globals->isGuest = false;
  social()->login();
}

void StateLogin::guestClicked() {
  if (!network_->connected()) return tellOffline();
  Stats->guestLoginBtnClicked = true;
  Globals->isGuest = true;
  load();
}

void StateLogin::load() {
  stateMachine()->setState(Screens::LOAD);
}

void StateLogin::dispose() {
  StateBase::dispose();
  social()->dispose();
}

}  // namespace bg

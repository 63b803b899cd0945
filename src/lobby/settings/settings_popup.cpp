/*
 * Sets up the popup's texts and switches, then waits for events from the social service and the
 * game server. The login switch starts a login or logout: success and logout both reset the app
 * and close the popup, while a failed or cancelled login puts the switch back. The loading icon
 * doubles as the mark that a login is pending. The contact button stays hidden until the server
 * has sent an address.
 */
#include "lobby/settings/settings_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/cookie.h"
#include "app/services/factory.h"
#include "app/services/social_event.h"
#include "app/shell.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "lobby/features/lobby_push.h"
#include "model/player/sound_settings.h"
#include "model/stats.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

// The key is made for the player's id, so players who share a device keep separate choices.
Text pushKey() {
  return Cookie::ofPlayer(StaticConfig->my_user_id, Cookie::ENABLE_PUSH_NOTIFICATIONS);
}

bool wantsNotifications() {
  const Value stored = Cookie::read(pushKey());
  // With nothing stored yet, notifications count as wanted, so the switch starts as on.
  return stored.isNull() || stored.as<bool>();
}

void setNotificationsOn(bool on) {
  const auto push = LobbyPush::instance();
  on ? push->registerForPushNotification() : push->unregisterFromPushNotification();
  Cookie::write(pushKey(), on);
}

}  // namespace

SettingsPopup::SettingsPopup() : Popup(assets()->newSettingsPopup()) {}

void SettingsPopup::init() {
  fillTexts();
  ui.button("close_btn", "Button", {this, &Popup::removeMyself});
  // The address is read at the time of the click, so it may arrive after the button is set up.
  ui.button("contact_us_btn", "settingsPopup.contactBtn", I18n::getVar("Contact Us"),
            {this, [this] { World::current().device().open(contactUrl_); }});
  ui.hide("contact_us_btn");

  const Ref<SoundManager> sounds = SoundManager::instance();
  loginSwitch_ = addSwitch("login_btn", !Globals->isGuest,
                           {this, [this](bool on) { on ? logIn() : logOut(); }});
  // These outlive the popup, which may be closed before the knob has arrived.
  addSwitch("sound_btn", !sounds->isMuteTracks(),
            {sounds, [](bool on) { SoundSettings::setMusicOn(on, SoundSettings::LOBBY); }});
  addSwitch("soundfx_btn", !sounds->isMuteSfxs(),
            {sounds, [](bool on) { SoundSettings::setEffectsOn(on, SoundSettings::LOBBY); }});
  addSwitch("notifications_btn", wantsNotifications(),
            {LobbyPush::instance(), [](bool on) { setNotificationsOn(on); }});

  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, &SettingsPopup::loggedIn});
  ui.on(social(), SocialEvent::LOGIN_FAILED, {this, &SettingsPopup::loginFailed});
  ui.on(social(), SocialEvent::LOGIN_CANCELED, {this, &SettingsPopup::loginFailed});
  // The listener is in place before the request goes out, so that the answer cannot be missed.
  ui.onService(BGLoaderEvent::UMT_RECEIVED, {this, &SettingsPopup::gotContact});
  service()->getUMT();
}

void SettingsPopup::fillTexts() {
  const Text login = Globals->isGuest ? Text("Login to " + Globals->SOCIAL_NAME) : "Log Out";
  const Ref<TextField> loginField = ui.text("txt_login", I18n::getVar(login));
  if (!Globals->isGuest) loginField->setY(loginField->y() + 14);  // centred, without the hint
  ui.text("txt_login_hint", I18n::getVar("Play with your friends and earn bonuses"));
  ui.show("txt_login_hint", Globals->isGuest);
  ui.text("txt_sound", I18n::getVar("Sound"));
  ui.text("txt_soundfx", I18n::getVar("Sound Effects"));
  ui.text("txt_notifications", I18n::getVar("Notifications"));
  ui.text("txt_player_id_result", StaticConfig->my_user->name());
  ui.text("txt_copyright", I18n::getVar("Backgammon, version ") + Environment::getVersion());
}

Ref<SwitchButton> SettingsPopup::addSwitch(std::string_view path, bool isOn,
                                           const Callback<bool>& changed) {
  const auto button = ui.own(make<SwitchButton>(ui.get<Clip>(path), changed));
  // A new switch counts as on, so it is flipped once when the setting is off.
  if (!isOn) button->changeState();
  return button;
}

void SettingsPopup::logIn() {
  showLoadingIcon();
  Stats->loginBtnClicked = true;
  social()->login();
}

void SettingsPopup::logOut() {
  showLoadingIcon();
  Stats->guestLoginBtnClicked = true;
  // The flag changes before the reset, so that the restarted app already sees a guest.
  Globals->isGuest = true;
  social()->logout();
  Shell::instance()->resetApp();
  removeMyself();
}

void SettingsPopup::loggedIn() {
  Globals->isGuest = false;
  Shell::instance()->resetApp();
  removeMyself();
}

// Without a loading icon no login is pending from here, and flipping the switch would then make it
// show the wrong state. Taking the icon away also makes a second failure event for the same login
// harmless.
void SettingsPopup::loginFailed() {
  if (!loadingIcon_) return;
  std::exchange(loadingIcon_, nullptr)->detach();
  loginSwitch_->changeState();
}

void SettingsPopup::showLoadingIcon() {
  // One icon is enough, and a second would leave the first with no reference by which to detach
  // it.
  if (loadingIcon_) return;
  loadingIcon_ = assets()->newLoadingIcon();
  add(loadingIcon_);
}

void SettingsPopup::gotContact(const BGLoaderEvent& event) {
  // One answer is enough, so listening ends with the first.
  service()->unlisten(BGLoaderEvent::UMT_RECEIVED, {this, &SettingsPopup::gotContact});
  contactUrl_ = fromJson<Text>(event.data["url"]);
  ui.show("contact_us_btn", !contactUrl_.empty());
}

}  // namespace bg

#pragma once

#include "app/widgets/switch_button.h"
#include "popups/popup.h"

namespace bg {

class BGLoaderEvent;

/// The settings of the mobile edition: signing in and out, music, sound effects, notifications, and
/// a contact link when the game server has one.
class SettingsPopup final : public Popup {
 public:
  SettingsPopup();
  void init() override;

 private:
  void fillTexts();
  Ref<SwitchButton> addSwitch(std::string_view path, bool isOn, const Callback<bool>& changed);

  void logIn();
  void logOut();
  void loggedIn();
  void loginFailed();
  void showLoadingIcon();
  void gotContact(const BGLoaderEvent& event);

  Ref<SwitchButton> loginSwitch_;
  Ref<Container> loadingIcon_;  // null unless a login is running
  Text contactUrl_;
};

}  // namespace bg

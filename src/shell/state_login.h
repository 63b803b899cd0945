#pragma once

#include "app/services/i_social.h"
#include "app/state_base.h"
#include "app/widgets/button.h"
#include "messenger/web_network_controller.h"
#include "runtime/inject/inject.h"

namespace bg {

/// The first screen: the player signs in or plays as a guest. Who is known already sees nothing to
/// choose from.
class StateLogin final : public StateBase {
 public:
  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  void dispose() override;

 private:
  void writeTexts();
  /// What can be chosen. The table behind it always shows.
  void show() { asset_->setVisible(true); }
  void hide() { asset_->setVisible(false); }

  void checkConnection();
  void connectionChanged();
  void tellOffline();
  void checkLogin();

  void loginClicked();
  void login();
  void guestClicked();
  void load();

  Inject<WebNetworkController> network_{"NetworkController"};
  Ref<ISocial> social_;
  Ref<Container> asset_;
  Ref<DisplayObject> background_;
  Ref<Button> loginBtn_;
  Ref<Button> guestBtn_;
  bool isChecked_ = false;  // whether the player is signed in already
};

}  // namespace bg

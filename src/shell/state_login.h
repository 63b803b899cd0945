#pragma once

#include "app/screens/state_base.h"
#include "messenger/web_network_controller.h"
#include "runtime/inject/inject.h"

namespace bg {

class PopupManager;

/// The first screen: the player signs in or plays as a guest. A player who is signed in already
/// sees no buttons.
class StateLogin final : public StateBase {
 public:
  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  void dispose() override;

  /// Tells the player that the last sign-in has failed.
  void tellFailure() const;

 private:
  void writeTexts();
  /// Shows or hides the controls; the background always shows.
  void show();
  void hide() { ui.art()->setVisible(false); }
  void lock();

  void checkConnection();
  void connectionChanged();
  void tellOffline();
  void checkLogin();

  void loginClicked();
  void login();
  void loginFailed();
  void noAnswer();
  void guestClicked();
  void load();

  Inject<WebNetworkController> network_{"NetworkController"};
  Ref<DisplayObject> background_;
  Ref<PopupManager> msm_;
  bool isChecked_ = false;  // whether the stored sign-in was checked
};

}  // namespace bg

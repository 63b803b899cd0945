#pragma once

#include "app/shell.h"
#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

class AppEvent;
class ErrorReporter;

/// The app shell: the layers, the long-lived components, the screens, and the operations of Shell.
/// It starts as soon as the stage has a size.
class Main final : public Shell {
 public:
  /// Does nothing while the previous reset is still in progress, unless the device has slept
  /// meanwhile.
  void resetApp() override;
  void reloadApp() override;
  void backToLobby() override;
  bool isGameInProgress() const override;
  bool isStakePending() const override;

  void openLoginPopup() override;
  void showUpdateVersion() override;
  void hideMovedUpNotification() override;
  void showIdlePopup() override;
  void showConnectionPopup(const Callback<>& retry) override;
  void showPurchaseCompleteMessage(bool success) override;

 protected:
  void created() override;

 private:
  void resized();
  void start();
  void registerComponents();
  void listenToPage();
  void listenToService();
  void screenChanges(const AppEvent& transition);
  void showOopsError(std::int32_t reportId, bool needsReload);

  Ref<ErrorReporter> errors_;
  bool isCreatingSession_ = false;
};

}  // namespace bg

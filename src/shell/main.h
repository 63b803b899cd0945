#pragma once

#include "app/shell.h"
#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

class ErrorReporter;

/// The game as a whole: its layers, its long-lived components, its screens, and what any part of it
/// may ask of the Shell. It starts as soon as the stage has a size.
class Main final : public Shell {
 public:
  /// Does nothing while the last new session is still on its way.
  void resetApp() override;
  void reloadApp() override;
  void backToLobby() override;
  bool isGameInProgress() const override;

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
  void stateChanged();
  void showOopsError(std::int32_t reportId, bool needsReload);

  Ref<ErrorReporter> errors_;
  bool isCreatingSession_ = false;
};

}  // namespace bg

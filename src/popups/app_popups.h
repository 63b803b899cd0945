#pragma once

#include "popups/popup_manager.h"

#include <cstdint>

namespace bg {

/// The popups that belong to the whole app rather than to a screen. They use three layers: errors
/// on top, then purchases, then all other messages.
class AppPopups final : public Object {
 public:
  struct Layers {
    Ref<Container> messages;
    Ref<Container> purchase;
    Ref<Container> oops;
  };
  /// Creates the app's single instance. The layers must be on the stage; the popup queue plays on
  /// the messages layer. `backToLobby` runs after an error that needs no new session.
  static Ref<AppPopups> create(const Layers& layers, const Callback<>& backToLobby);
  /// Null before create().
  static const Ref<AppPopups>& instance();

  const Ref<PopupManager>& msm() const { return msm_; }
  const Ref<PopupManager>& oopsPopupManager() const { return oopsPopupManager_; }

  /// Calls `retry` when the player taps Retry.
  void showConnectionPopup(const Callback<>& retry);
  void showPurchaseCompleteMessage(bool success);
  /// Shows that the session has expired through inactivity.
  void showIdlePopup();
  /// Shows a fatal error with the id of its report.
  void showOopsError(std::int32_t reportId, bool needsReload);

  /// Closes all popups and stops the queue, for a session reset.
  void clear();

  AppPopups(const Layers& layers, const Callback<>& backToLobby);

 private:
  Ref<PopupManager> msm_;
  Ref<PopupManager> purchasePopupManager_;
  Ref<PopupManager> oopsPopupManager_;
  Callback<> backToLobby_;
};

}  // namespace bg

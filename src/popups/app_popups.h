#pragma once

#include "popups/popup_manager.h"

#include <cstdint>

namespace bg {

/// The popups that belong to the whole app, not to one of its screens. They show on three layers,
/// so that an error stands above a purchase, and that above all other messages.
class AppPopups final : public Object {
 public:
  struct Layers {
    Ref<Container> messages;
    Ref<Container> purchase;
    Ref<Container> oops;
  };
  /// Makes the one of the app. The layers must be on the stage; the popup queue plays on the first
  /// one from now on. After an error that needs no new session the player goes back to the lobby.
  static Ref<AppPopups> create(const Layers& layers, const Callback<>& backToLobby);
  /// Null before that.
  static const Ref<AppPopups>& instance();

  const Ref<PopupManager>& msm() const { return msm_; }
  const Ref<PopupManager>& oopsPopupManager() const { return oopsPopupManager_; }

  /// Calls back when the player wants to try again.
  void showConnectionPopup(const Callback<>& retry);
  void showPurchaseCompleteMessage(bool success);
  /// The player was away for too long.
  void showIdlePopup();
  /// Something failed. The id is that of the report about it.
  void showOopsError(std::int32_t reportId, bool needsReload);

  /// Closes them all, and none follows: a new session begins.
  void clear();

  AppPopups(const Layers& layers, const Callback<>& backToLobby);

 private:
  Ref<PopupManager> msm_;
  Ref<PopupManager> purchasePopupManager_;
  Ref<PopupManager> oopsPopupManager_;
  Callback<> backToLobby_;
};

}  // namespace bg

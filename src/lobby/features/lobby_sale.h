#pragma once

#include "lobby/features/lobby_feature.h"
#include "popups/popup_manager.h"

namespace bg {

/// What the lobby asks of the sale state.
class LobbySale : public LobbyFeature<LobbySale> {
 public:
  static constexpr const char* SALE_UPDATE = "SaleUpdate";
  static constexpr const char* SPECIAL_SALE_STARTED = "SpecialSaleStarted";
  static constexpr const char* SPECIAL_SALE_ENDED = "SpecialSaleEnded";

  virtual void setMessageManager(const Ref<PopupManager>&) {}
  /// Whether the hosting page reports a sale in the coins store.
  virtual bool isSaleActive() { return false; }
  /// The name of the running special sale's package; null when none runs.
  virtual Text specialSaleName() { return nullptr; }
  virtual void showSpecialSalePopup() {}

  /// Counts the special sale's time down in a text field of the top bar. It may end the sale at
  /// once, when its time has run out.
  virtual void startCountdown(const Ref<TextField>&) {}
  virtual void stopCountdown() {}
};

}  // namespace bg

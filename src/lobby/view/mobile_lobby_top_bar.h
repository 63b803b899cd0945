#pragma once

#include "lobby/view/i_lobby_top_bar.h"
#include "lobby/view/mobile_special_sale_panel.h"

namespace bg {

class BGLoaderEvent;

/// The top bar on phones and tablets, with the player's picture and the settings button.
class MobileLobbyTopBar final : public ILobbyTopBar {
 public:
  MobileLobbyTopBar();
  void setBalance(std::int32_t tokens) override;

 private:
  void showSpecialSale(bool shows) override;
  void coinsStoreLoaded(const BGLoaderEvent& event);

  Ref<MobileSpecialSalePanel> specialSale_;
  // The places that the art gives the panels, beside the special-sale panel.
  double tokensPanelX_ = 0;
  double storeBtnX_ = 0;
  double specialSaleWidth_ = 0;
};

}  // namespace bg

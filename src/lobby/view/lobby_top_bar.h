#pragma once

#include "lobby/view/i_lobby_top_bar.h"
#include "lobby/view/special_sale_button.h"

namespace bg {

/// The top bar of the web edition, with the bonus slot, a sale ribbon and an optional promotion.
class LobbyTopBar final : public ILobbyTopBar {
 public:
  LobbyTopBar();
  void setBalance(std::int32_t tokens) override;
  void setWidth(double width) override;

 private:
  void saleUpdated();
  void showSpecialSale(bool shows) override;

  const Ref<SpecialSaleButton> specialSale_ = ui.own(make<SpecialSaleButton>());
};

}  // namespace bg

#include "lobby/view/i_lobby_top_bar.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "lobby/features/lobby_sale.h"
#include "popups/tutorial/tutorial.h"
#include "store/items/store_container.h"

namespace bg {

ILobbyTopBar::ILobbyTopBar() : ui(assets()->newLobbyTopBar()) {
  add(ui.art());
  add(layerDealspot_);
}

void ILobbyTopBar::showCoinsSale(bool isSale) {
  ui.show(SALE_BTN, isSale);
  ui.show(BUY_BTN, !isSale);
}

void ILobbyTopBar::buyClicked() {
  Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, Tutorial::BUY_BTN);
  trackBoth("BuyCoins", "BalanceButton");
  Globals->purchaseSource = PurchaseSource::BUY_PANEL;
  App::openCoinsStore();
}

void ILobbyTopBar::storeClicked() {
  StoreContainer::INSTANCE()->toggle();
  KontAgent::trackEvent("World Store Button", "Click");
  Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, Tutorial::STORE_BTN);
}

void ILobbyTopBar::followSpecialSale() {
  ui.button("special_sale_panel_mc/sale_btn", "lobbyTopBar.saleBtn", I18n::getVar("Special Deal"),
            {this, &ILobbyTopBar::specialSaleClicked});
  const auto sale = LobbySale::instance();
  ui.on(sale, LobbySale::SPECIAL_SALE_STARTED, {this, &ILobbyTopBar::specialSaleStarted});
  ui.on(sale, LobbySale::SPECIAL_SALE_ENDED, {this, &ILobbyTopBar::specialSaleEnded});
  showSpecialSale(false);
  specialSaleStarted();
}

void ILobbyTopBar::specialSaleStarted() {
  const Text package = LobbySale::instance()->specialSaleName();
  if (showsSpecialSale_ || package.isNull()) return;
  showSpecialSale(true);
  LobbySale::instance()->startCountdown(ui.get<TextField>("special_sale_panel_mc/timer_tf"));
  KontAgent::trackEvent("Sale Timer", "Display", package);
}

void ILobbyTopBar::specialSaleEnded() {
  if (!showsSpecialSale_) return;
  LobbySale::instance()->stopCountdown();
  showSpecialSale(false);
}

void ILobbyTopBar::showSpecialSale(bool shows) {
  showsSpecialSale_ = shows;
  ui.show(SPECIAL_SALE, shows);
  specialSaleChanged();
}

void ILobbyTopBar::specialSaleClicked() {
  LobbySale::instance()->showSpecialSalePopup();
  const Text package = LobbySale::instance()->specialSaleName();
  if (!package.isNull()) trackBoth("Sale Timer", "Click", package);
}

void ILobbyTopBar::dispose() {
  specialSaleEnded();
  ui.dispose();
}

}  // namespace bg

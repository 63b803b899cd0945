/*
 * Holds what the top bars of the editions share: the clicks on the store buttons and the tracking
 * of a special sale. A subclass wires its buttons to the handlers and then calls
 * followSpecialSale, after which the sale's events drive the display through the subclass's
 * showSpecialSale.
 */
#include "lobby/view/i_lobby_top_bar.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "popups/tutorial/tutorial.h"
#include "store/items/store_container.h"
#include "store/sales/sale.h"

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

// Has to be called from the subclass's constructor or later, since showSpecialSale is pure virtual
// while this base is being built.
void ILobbyTopBar::followSpecialSale(const Ref<Button>& button) {
  const Ref<Sale> sale = Sale::getInstance();
  ui.on(button, PointerEvent::CLICK, {this, &ILobbyTopBar::specialSaleClicked});
  ui.on(sale, SaleEvent::SPECIAL_SALE_STARTED, {this, &ILobbyTopBar::specialSaleStarted});
  ui.on(sale, SaleEvent::SPECIAL_SALE_ENDED, {this, &ILobbyTopBar::specialSaleEnded});
  showSpecialSale(false);
  // Picks up a sale that began before the listeners were added; without a package it does nothing.
  specialSaleStarted();
}

void ILobbyTopBar::specialSaleStarted() {
  const auto package = Sale::getInstance()->getSpecialSalePackage();
  if (showsSpecialSale_ || !package) return;
  // Set before the countdown starts: if starting it ends the sale at once, specialSaleEnded must
  // find the flag set in order to hide the display again.
  showsSpecialSale_ = true;
  showSpecialSale(true);
  KontAgent::trackEvent("Sale Timer", "Display", package->name);
}

void ILobbyTopBar::specialSaleEnded() {
  // Clears the flag and acts on its old value, so a second end event, or one without a start,
  // changes nothing.
  if (std::exchange(showsSpecialSale_, false)) showSpecialSale(false);
}

void ILobbyTopBar::specialSaleClicked() {
  Sale::getInstance()->showSpecialSalePopup();
  const auto package = Sale::getInstance()->getSpecialSalePackage();
  if (package) trackBoth("Sale Timer", "Click", package->name);
}

void ILobbyTopBar::dispose() {
  ui.dispose();
}

}  // namespace bg

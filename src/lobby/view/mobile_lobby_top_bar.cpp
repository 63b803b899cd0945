/*
 * Wires the mobile top bar to its art, whose layout it keeps except for a sideways shift of the
 * tokens panel and the store button. The shift depends on whether a special sale is shown. Whether
 * the sale or the buy button is visible comes from the coins store, which the constructor requests
 * as its last step.
 */
#include "lobby/view/mobile_lobby_top_bar.h"

#include "app/app.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "lobby/view/lobby_xp_bar.h"
#include "runtime/data/letter_case.h"

#include <cmath>

namespace bg {

MobileLobbyTopBar::MobileLobbyTopBar() {
  // Shared by the sale and the buy button, which take turns in the same panel and open the same
  // store.
  const Controls::Listener buy{this, &MobileLobbyTopBar::buyClicked};
  ui.button(SALE_BTN, "lobbyTopBar.saleBtn", upperCase(I18n::getVar("Hot sale")), buy);
  ui.button(BUY_BTN, "lobbyTopBar.buyBtn", upperCase(I18n::getVar("Buy")), buy);
  ui.button("store_btn", "lobbyTopBar.storeBtn", upperCase(I18n::getVar("Store")),
            {this, &MobileLobbyTopBar::storeClicked});
  for (const char* name : {SALE_BTN, BUY_BTN, "store_btn"})
    ui.get<Button>(name)->growHitArea(5, 5, 20);
  ui.button("settings_btn", "lobbyTopBar.settingsBtn",
            {this, [] { App::dispatchEvent(AppEvent::OPEN_SETTINGS_POPUP); }});
  // The button is optional in the art.
  if (ui.has("ads_btn")) {
    ui.button("ads_btn", "lobbyTopBar.adsBtn", I18n::getVar("Earn!"),
              {this, [] { App::dispatchEvent(AppEvent::ADS_BUTTON_CLICKED); }});
    ui.hide("ads_btn");  // no provider has offers
  }
  xpBar_ = ui.own(make<MobileLobbyXpBar>(ui.get("xp_bar_mc")));

  // The positions of the art are kept as the base for every shift, so repeated calls of
  // showSpecialSale do not add up. They, the width and the panel must be set before
  // followSpecialSale, which calls showSpecialSale at once.
  tokensPanelX_ = ui.get(TOKENS_PANEL)->x();
  storeBtnX_ = storeBtn()->x();
  const auto panel = ui.get("special_sale_panel_mc");
  specialSaleWidth_ = std::trunc(panel->width());
  specialSale_ = ui.own(make<MobileSpecialSalePanel>(panel));
  // The buy button stands until the coins store has answered.
  showCoinsSale(false);
  followSpecialSale(specialSale_->saleBtn());

  // The listener goes in before the request, so that an early answer is not missed.
  ui.onService(BGLoaderEvent::COINS_STORE_LOADED, {this, &MobileLobbyTopBar::coinsStoreLoaded});
  service()->getCoinsStore();
}

void MobileLobbyTopBar::setBalance(std::int32_t tokens) {
  ui.text(TOKENS_TF, "$" + StaticGUI::commaNum(tokens));
}

void MobileLobbyTopBar::showSpecialSale(bool shows) {
  // Without a sale, the panel and the store button move right into part of the free room: a sale
  // panel 250 wide gives 82.5, cut to 82 to stay on whole units. With a sale they return to their
  // places in the art.
  const double shift = shows ? 0 : std::trunc(0.33 * specialSaleWidth_);
  ui.get(TOKENS_PANEL)->setX(tokensPanelX_ + shift);
  storeBtn()->setX(storeBtnX_ + shift);
  shows ? specialSale_->start() : specialSale_->stop();
}

void MobileLobbyTopBar::coinsStoreLoaded(const BGLoaderEvent& event) {
  const Value store = event.data["data"];
  // A failed or empty answer leaves the buttons as they are.
  if (!fromJson<bool>(event.data["result"]) || store.isNull()) return;
  showCoinsSale(fromJson<bool>(store["isSale"]));
}

}  // namespace bg

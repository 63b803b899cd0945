/*
 * Wires the web edition's top bar to its art and lays it out around a centre at x = 0. The
 * constructor connects the buttons and both kinds of sale, while setWidth places the left group
 * from the tokens panel and the right group from the slot button.
 */
#include "lobby/view/lobby_top_bar.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/kont_agent.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "lobby/view/lobby_xp_bar.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"
#include "store/sales/sale.h"

#include <algorithm>

namespace bg {

LobbyTopBar::LobbyTopBar() {
  ui.button(BUY_BTN, "lobbyTopBar.buyBtn", "Buy", {this, &LobbyTopBar::buyClicked});
  ui.get(SALE_BTN)->setHandCursor(true);
  ui.on(ui.get(SALE_BTN), PointerEvent::CLICK, {this, &LobbyTopBar::buyClicked});
  ui.button("store_btn", "lobbyTopBar.storeBtn", I18n::getVar("Store"),
            {this, &LobbyTopBar::storeClicked});
  ui.button("slot_btn", "lobbyTopBar.slotBtn", I18n::getVar("Bonus slot"),
            {this, [] { App::dispatchEvent(AppEvent::OPEN_SLOT); }});
  for (const auto& small : {buyBtn(), storeBtn(), slotBtn()}) small->setFontSize(26);

  const Value promotion = StaticConfig->config->promotion;
  // The address is copied when the bar is built, so a later change of the configuration does not
  // reach the button.
  const auto openPromotion = [url = fromJson<Text>(promotion["url"])] {
    World::current().device().open(url);
    KontAgent::trackEvent("iPad_Lobby_Btn");
  };
  ui.button("ipad_btn", "lobbyTopBar.iPadBtn", {this, openPromotion});
  ui.show("ipad_btn", fromJson<bool>(promotion["ipad_btn"]));

  xpBar_ = ui.own(make<LobbyXpBar>(ui.get("xp_bar_mc")));
  specialSale_->setY(27);
  ui.art()->add(specialSale_);
  followSpecialSale(specialSale_);
  ui.on(Sale::getInstance(), SaleEvent::SALE_UPDATE, {this, &LobbyTopBar::saleUpdated});
  // Sets the buttons and the ribbon at once, without waiting for the first update event.
  saleUpdated();
}

void LobbyTopBar::saleUpdated() {
  const bool isSale = Sale::getInstance()->isSaleActive();
  showCoinsSale(isSale);
  ui.show("sale_ribbon_mc", isSale);
}

void LobbyTopBar::showSpecialSale(bool shows) {
  specialSale_->setVisible(shows);
  shows ? specialSale_->start() : specialSale_->stop();
}

void LobbyTopBar::setBalance(std::int32_t tokens) {
  ui.text(TOKENS_TF, "$" + StaticGUI::commaNum(tokens));
}

void LobbyTopBar::setWidth(double width) {
  // Taken before the width is capped, so the left group is measured from the full width and the
  // right group from the capped one.
  const double half = width / 2;
  width = std::min<double>(width, DisplayPort::instance()->portWidth() - 40);
  // Cancels extra width, so both groups stay where they are at the default width D. For a bar of D
  // + 100 that is not capped, the margin is 50 and `left` is -(D / 2 + 50) + 35 + 50, which is 35
  // - D / 2. Below the default width the margin is 0 and the groups move inwards with the edges.
  const double margin = std::max(0.0, (width - DisplayPort::DEFAULT_WIDTH) / 2);

  const double left = -half + 35 + margin;
  ui.get(TOKENS_PANEL)->setX(left);
  ui.get("sale_ribbon_mc")->setX(left + 201);
  // Centres the countdown on a point 135 to the right of the tokens panel's origin.
  specialSale_->setX(left + 135 - specialSale_->width() / 2);
  xpBar_->moveTo(left + 230, 3);

  const auto promotion = ui.get<Button>("ipad_btn");
  // The order counts from here on: the store button is placed from the slot button, and the
  // promotion from the store button. With the slot button at 300, the store button stands at 218.
  slotBtn()->setX(width / 2 - slotBtn()->width() - 4 - margin);
  storeBtn()->setX(slotBtn()->x() - 6 - 76);
  promotion->moveTo(storeBtn()->x() - (promotion->width() + 1), 4);
}

}  // namespace bg

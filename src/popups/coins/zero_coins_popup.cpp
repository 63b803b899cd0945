/*
 * Tells a player without enough coins how to get more, through a link in the text or a button. The
 * gift link leaves the popup open, while buying and closing remove it, and closing also exits a
 * match if a game screen is current.
 */
#include "popups/coins/zero_coins_popup.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "app/sounds/sound_manager.h"
#include "popups/game_screen.h"
#include "runtime/display/text/text_event.h"

namespace bg {

ZeroCoinsPopup::ZeroCoinsPopup() : Popup(assets()->newOutOfTokensPopup()) {}

void ZeroCoinsPopup::init() {
  trackBoth("Zero Coins", "Show Popup");
  ui.text("title", I18n::getVar("You ran out of coins"));

  const auto advice = ui.get<TextField>("txt1");
  advice->setLinkFormat({.bold = true, .colour = 0xFCFD57});
  // The "event:" address makes a click raise TextEvent::LINK instead of opening a page. It is the
  // only link in the text, so the handler need not check which one was clicked.
  const Text styled = I18n::getVar(
      "<a href='event:sendGift'>Gift friends</a> and wait for friends help<br/>"
      "Or collect free coins when available in the daily spin");
  // The text must be in place before fitTextSize() can measure it.
  advice->setStyledText(styled);
  StaticGUI::fitTextSize(advice);
  advice->setStyledText(styled);  // shrinking drops the link
  ui.on(advice, TextEvent::LINK, {this, &ZeroCoinsPopup::giftFriends});

  ui.button("buy_btn", "zeroCoinsPopup.buyBtn", I18n::getVar("Buy coins now"),
            {this, &ZeroCoinsPopup::buy});
  ui.button("close_btn", "zeroCoinsPopup.closeBtn", {this, &ZeroCoinsPopup::close});
  SoundManager::instance()->playSoundSfx("bg_zero_coins");
}

void ZeroCoinsPopup::giftFriends() {
  App::sendMultipleGifts();
  trackBoth("Zero Coins", "Gift friends");
}

void ZeroCoinsPopup::buy() {
  Globals->purchaseSource = PurchaseSource::OUT_OF_COINS_POPUP;
  App::openCoinsStore();
  trackBoth("Zero Coins", "Buy Coins");
  KontAgent::trackEvent("BuyCoins", "Zero Coins");
  // Unlike LowOnCoinsPopup, this one does not wait beneath the store.
  removeMyself();
}

void ZeroCoinsPopup::close() {
  trackBoth("Zero Coins", "Close popup");
  removeMyself();
  if (const Ref<GameScreen> game = GameScreen::current()) game->exitGame();
}

}  // namespace bg

/*
 * Offers three ways on when the balance is too low for the chosen table. The play button runs the
 * callback from the constructor and closes the popup, the buy button opens the store, and the
 * close button also leaves a match in progress. Each choice is tracked.
 */
#include "popups/coins/low_on_coins_popup.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "app/sounds/sound_manager.h"
#include "popups/game_screen.h"

namespace bg {

LowOnCoinsPopup::LowOnCoinsPopup(Callback<> playLowerTable)
    : Popup(assets()->newLowOnTokensPopup()), playLowerTable_(std::move(playLowerTable)) {}

void LowOnCoinsPopup::init() {
  ui.text("title", I18n::getVar("Low on coins"));
  ui.text("txt1", I18n::getVar("Buy coins, lower your bet, or play different table"));
  ui.button("play_btn", "lowOnCoinsPopup.playBtn", I18n::getVar("Play lower table"),
            {this, &LowOnCoinsPopup::play});
  ui.button("buy_btn", "lowOnCoinsPopup.buyBtn", I18n::getVar("Buy coins now"),
            {this, &LowOnCoinsPopup::buy});
  ui.button("close_btn", "lowOnCoinsPopup.closeBtn", {this, &LowOnCoinsPopup::close});
  SoundManager::instance()->playSoundSfx("bg_zero_coins");
  trackBoth("Low Coins", "Show Popup");
}

void LowOnCoinsPopup::play() {
  // The callback runs while the popup is still open; it alone decides how the cheaper table is
  // reached.
  playLowerTable_();
  trackBoth("Low Coins", "Play lower table");
  removeMyself();
}

/// The popup stays open beneath the store.
void LowOnCoinsPopup::buy() {
  // The source is set before the store opens, so that it is already in place there.
  Globals->purchaseSource = PurchaseSource::LOW_OF_COINS_POPUP;
  App::openCoinsStore();
  trackBoth("Low Coins", "Buy Coins");
  KontAgent::trackEvent("BuyCoins", "Low Coins");
}

void LowOnCoinsPopup::close() {
  trackBoth("Low Coins", "Close popup");
  removeMyself();
  // Without a current game screen, closing the popup is all that happens.
  if (const Ref<GameScreen> game = GameScreen::current()) game->exitGame();
}

}  // namespace bg

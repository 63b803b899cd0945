/*
 * Shows the wallet's balance in a small panel and follows its changes while the panel is visible.
 * show() and hide() also switch the store's close button. balance_ keeps the amount last written,
 * against which balanceChanged() judges each update.
 */
#include "store/items/store_low_on_tokens.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "model/player/my_wallet.h"

#include <utility>

namespace bg {

StoreLowOnTokens::StoreLowOnTokens(Ref<DisplayObject> storeCloseBtn)
    : storeCloseBtn_(std::move(storeCloseBtn)), ui(assets()->newStoreLowOnTokensPopup()) {
  add(ui.art());
  ui.text("title", I18n::getVar("Low on coins..."));
  ui.button("close_btn", "storeLowOnCoins.closeBtn", {this, &StoreLowOnTokens::hide});
  const Ref<Button> buy =
      ui.button("buy_btn", "storeLowOnCoins.buyBtn", I18n::getVar("Buy coins now"),
                {this, &StoreLowOnTokens::buyClicked});
  if (!Environment::isPhone() && !Environment::isMirvo()) buy->setFontSize(15);
}

void StoreLowOnTokens::show() {
  showBalance();
  MyWallet::instance()->listen(MyWalletEvent::UPDATE, {this, &StoreLowOnTokens::balanceChanged});
  setVisible(true);
  storeCloseBtn_->setVisible(!Environment::isPhone());
}

void StoreLowOnTokens::hide() {
  setVisible(false);
  storeCloseBtn_->setVisible(true);
}

void StoreLowOnTokens::showBalance() {
  balance_ = MyWallet::instance()->currentBalance();
  const Text tokens = StaticGUI::commaNum(balance_);
  ui.text("body", I18n::getVar("You have only $$tokens$ coins", {{"tokens", tokens}}));
}

void StoreLowOnTokens::balanceChanged() {
  // hide() leaves the wallet listener in place, so updates also reach a hidden panel and must not
  // touch it or the close button.
  if (!visible()) return;
  // With 500 shown, a balance of 501 hides the panel, while 500 or 300 only rewrites the text.
  MyWallet::instance()->currentBalance() > balance_ ? hide() : showBalance();
}

void StoreLowOnTokens::buyClicked() {
  // Set before the coins store opens, so that whatever the opening runs already finds this source.
  Globals->purchaseSource = PurchaseSource::VI_STORE_LOW_ON_COINS;
  App::openCoinsStore();
  trackBoth("Store Low Coins", "Buy Coins");
  trackBoth("BuyCoins", "Store Low Coins");
}

}  // namespace bg

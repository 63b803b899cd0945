/*
 * Runs the coins store popup from the loading icon to the purchase. The offer arrives in
 * storeLoaded(), which loads its picture; showcaseLoaded() then lays the packages and buttons over
 * that picture. The package buttons write chosenId_ and buyClicked() reads it, so it links the
 * choice to the purchase. A failure to load the offer or the picture ends in close(), which
 * removes the popup and tells the app.
 */
#include "store/coins/coins_store_popup.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/static_gui.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "model/player/my_xp.h"
#include "popups/game_screen.h"
#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "store/coins/coins_store_controller.h"
#include "store/coins/coins_store_radio_button.h"

#include <cmath>

namespace bg {

namespace {

constexpr const char* GROUP = "CoinsStore";
constexpr const char* BUY_PANEL = "Buy Panel";
constexpr double CLOSE_SCALE = 1.5;

/// Places on the showcase picture.
struct Layout {
  Point close;
  Point buy;
  Point firstPackage;
  double step;
};
// The last number is the distance between packages: here the first three stand at y = 143, 200 and
// 257, all at x = 50.
constexpr Layout PHONE_LEGACY{{781, 14}, {556, 476}, {50, 143}, 57};
constexpr Layout PHONE{{781, 14}, {455, 449}, {42, 166}, 45};
constexpr Layout TABLET{{705, 33}, {480, 470}, {58, 183}, 45};

const Layout& layoutOf(const CoinsStoreData& store) {
  if (!Environment::isPhone()) return TABLET;
  return store.isLegacy ? PHONE_LEGACY : PHONE;
}

}  // namespace

Ref<CoinsStorePopup> CoinsStorePopup::getInstance() {
  static const PerWorld<CoinsStorePopup> popup;
  return &*popup;
}

CoinsStorePopup::CoinsStorePopup() : ShowcasePopup(make<Container>()) {
  add(container_);
}

/// Asking for the adapter starts billing, which is then ready by the time that the player buys.
void CoinsStorePopup::postConstruct() {
  coverPort();
  ui.on(stage(), DisplayEvent::RESIZE, {this, &CoinsStorePopup::coverPort});
  coinsStore_ = Factory::getInstance()->getCoinsStore();
  showLoading();
}

void CoinsStorePopup::coverPort() {
  // The inverse of the fitting scale, so that the shade still covers the port once the popup is
  // scaled. At a scale of 0.5 a box 800 wide is drawn 1600 wide.
  const double growth = 1 / fittingScale();
  const Rect page = Matrix::of({}, growth, growth) * DisplayPort::instance()->shadeBox();
  // Drawn again only when the area differs from what is already there.
  if (asset()->contentBounds() != page) StaticGUI::drawRect(asset()->drawing(), page, 0, 0.6);
}

void CoinsStorePopup::storeLoaded() {
  // The popup keeps its own reference, so its packages and purchase stay with this offer even if
  // the controller loads another.
  store_ = Inject<CoinsStoreController>()->data();
  loadShowcase(store_->background);
}

void CoinsStorePopup::showcaseLoaded(const Ref<DisplayObject>& picture) {
  const Layout& layout = layoutOf(*store_);
  // Set before the loop, because addPackage() selects the button whose id equals it. If no package
  // has the default id, none is selected, and buyClicked() does nothing until the player picks
  // one.
  chosenId_ = std::to_string(store_->defaultItemID);
  // Added first, so that the packages and buttons lie above the picture.
  container_->add(picture);
  Point place = layout.firstPackage;
  for (const Ref<CoinsStoreItemVO>& item : store_->items) {
    addPackage(*item, place);
    place.y += layout.step;
  }
  addButtons(layout.close, layout.buy);
  // Centres the finished container, so it must follow all the additions. Truncating keeps the
  // position on whole units: a width of 805 gives -402, not -402.5.
  container_->moveTo(std::trunc(-container_->width() / 2), std::trunc(-container_->height() / 2));
  // The shade is measured again now that the popup has its content.
  coverPort();

  trackBoth(BUY_PANEL, "Display", std::to_string(store_->id));
  trackBoth("Cashier", "Show", "Level" + std::to_string(MyXp::instance()->level()));
}

void CoinsStorePopup::addPackage(const CoinsStoreItemVO& item, Point place) {
  const Text id = item.stringID();
  const auto button = ui.own(
      make<CoinsStoreRadioButton>(assets()->coinsStoreRadioButton(), GROUP, id, item, *store_));
  button->setName("coinsStore.package_" + id);
  button->moveTo(place);
  // The button selects itself through its own listener; this one only records the choice. The id
  // is captured by value, since the listener outlives this call.
  ui.on(button, PointerEvent::CLICK, {this, [this, id] { chosenId_ = id; }});
  if (id == chosenId_) button->select();
  container_->add(button);
}

void CoinsStorePopup::addButtons(Point closePlace, Point buyPlace) {
  const auto closeBtn = ui.button(assets()->closeBtn(), "coinsStore.closeBtn",
                                  {this, &CoinsStorePopup::closeClicked});
  const auto buyBtn = ui.button(assets()->coinsStoreBuyBtn(), "coinsStore.buyBtn",
                                {this, &CoinsStorePopup::buyClicked});
  buyBtn->setLabel(store_->buttonTitle);
  // Enlarged around its middle, to the size that it has in other popups.
  const double growth = closeBtn->width() * (CLOSE_SCALE - 1) / 2;
  // The width is measured before this line, because scaling changes it. A button 40 wide becomes
  // 60, so growth is 40 * 0.5 / 2 = 10, and the button moves 10 left and up.
  closeBtn->setScale(CLOSE_SCALE);
  closeBtn->moveTo(closePlace - Point{growth, growth});
  buyBtn->moveTo(buyPlace);
  container_->add(closeBtn);
  container_->add(buyBtn);
}

void CoinsStorePopup::buyClicked() {
  // Held locally, so that the tracking below names the offer used for the purchase even if store_
  // changes during the call.
  const Ref<CoinsStoreData> store = store_;
  const Ref<CoinsStoreItemVO> item = store->findItem(chosenId_);
  if (!item) return;
  // On mobile the product goes by its id in the platform's store, elsewhere by the package id.
  coinsStore_->purchaseProduct(Environment::isMobile() ? item->mobileStoreID : chosenId_, 1, store);
  trackBoth(BUY_PANEL, "Clicks", std::to_string(store->id));
}

/// A player who came for lack of coins cannot play on. The source may also be left from an earlier
/// visit, so a match that is in progress goes on.
void CoinsStorePopup::closeClicked() {
  // Comes before the game is looked up, so the check below sees the state that listeners to the
  // closing event leave behind.
  close();
  const Text& source = Globals->purchaseSource;
  const bool lacksCoins =
      source == PurchaseSource::LOW_OF_COINS_POPUP || source == PurchaseSource::OUT_OF_COINS_POPUP;
  const Ref<GameScreen> game = GameScreen::current();
  if (game && lacksCoins && !game->isGameInProgress()) game->exitGame();
}

void CoinsStorePopup::close() {
  removeMyself();
  App::dispatchEvent(AppEvent::COINS_STORE_CLOSED);
}

void CoinsStorePopup::dispose() {
  ShowcasePopup::dispose();
  // The container lives as long as the popup object. Without this, the packages of one showing
  // would still be there at the next.
  container_->removeAll();
}

}  // namespace bg

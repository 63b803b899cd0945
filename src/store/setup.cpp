/*
 * Connects the store to the app: start() creates the sale and purchase objects and tells the popup
 * queue how to make the store's popups, and reset() clears the player's state.
 */
#include "store/setup.h"

#include "app/popup_queue.h"
#include "popups/promotions/announcement_popup.h"
#include "store/coins/coins_store_controller.h"
#include "store/coins/coins_store_popup.h"
#include "store/coins/purchase_controller.h"
#include "store/items/store.h"
#include "store/sales/sale.h"
#include "store/sales/special_sale_popup.h"

namespace bg::StoreSetup {

void start() {
  Sale::init();
  PurchaseController::create();
  PopupQueue::setMaker(PopupData::COINS_STORE,
                       [](const PopupData&) { return CoinsStorePopup::getInstance(); });
  // A new popup each time, since its offer and countdown belong to a single showing.
  PopupQueue::setMaker(PopupData::SPECIAL_SALE,
                       [](const PopupData&) { return make<SpecialSalePopup>(); });
  *AnnouncementPopup::canGetNow = [](std::int32_t id) { return Store::INSTANCE()->canGetNow(id); };
}

void reset() {
  Inject<CoinsStoreController>()->resetApp();
  // Ends only the timed sale; the flag set by the page keeps its value.
  Sale::getInstance()->deactivateSpecialSale();
  Store::INSTANCE()->resetApp();
}

}  // namespace bg::StoreSetup

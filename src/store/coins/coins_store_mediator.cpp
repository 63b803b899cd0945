/*
 * Connects the popup on display with the controller: it subscribes the popup to both outcomes,
 * asks for the offer, and drops the subscriptions when the popup leaves.
 */
#include "store/coins/coins_store_mediator.h"

#include "store/coins/coins_store_controller.h"
#include "store/coins/coins_store_popup.h"

namespace bg {

void CoinsStoreMediator::postConstruct() {
  World::current().components().mediate(this, &CoinsStoreMediator::added,
                                        &CoinsStoreMediator::removed);
}

void CoinsStoreMediator::added(CoinsStorePopup& popup) {
  subscriptions_.onDispatcher(StoreEvents::OPEN_STORE, {&popup, &CoinsStorePopup::storeLoaded});
  subscriptions_.onDispatcher(StoreEvents::CLOSE_STORE,
                              {&popup, &CoinsStorePopup::storeLoadingFailed});
  // Must come after the subscriptions: a kept offer is answered before loadStore() returns.
  Inject<CoinsStoreController>()->loadStore(false);
}

void CoinsStoreMediator::removed(CoinsStorePopup&) {
  subscriptions_.dispose();
}

}  // namespace bg

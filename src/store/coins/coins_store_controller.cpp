/*
 * Answers a load request with an open or close event, and asks the server only while the kept
 * offer is marked stale. A fresh load runs from loadStore() through storeLoaded() and, if local
 * prices are wanted, loadLocalPrices(). The subscriptions of the running load sit in load_, and
 * each outcome disposes them before it dispatches its event.
 */
#include "store/coins/coins_store_controller.h"

#include "app/app_event.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

const PerWorld<Logger> coinsStoreControllerLog{"CoinsStoreController", 20};

}  // namespace

void CoinsStoreController::postConstruct() {
  // Only marks the offer as stale; the request waits for the next loadStore().
  service()->listen(BGLoaderEvent::UPDATE_COINS_STORE,
                    {this, [this] { storeMustBeUpdated_ = true; }});
}

void CoinsStoreController::loadStore(bool localPrices) {
  localPricesEnabled_ = localPrices;
  if (!storeMustBeUpdated_) return open();
  // Subscribed before the request goes out, so that even a reply raised during the call is heard.
  load_.onService(BGLoaderEvent::COINS_STORE_LOADED, {this, &CoinsStoreController::storeLoaded});
  load_.onService(BGLoaderEvent::COINS_STORE_FAILED, {this, &CoinsStoreController::close});
  service()->getCoinsStore();
}

void CoinsStoreController::resetApp() {
  // A load that is running is dropped without either store event.
  load_.dispose();
  storeMustBeUpdated_ = true;
}

void CoinsStoreController::storeLoaded(const BGLoaderEvent& reply) {
  // The service's subscriptions go first, because loadLocalPrices() fills the same load_ with
  // those of the adapter.
  load_.dispose();
  if (!fromJson<bool>(reply.data["result"])) return close();
  try {
    // When the constructor throws, the assignment does not happen: data_ keeps the former offer,
    // and the flag stays set.
    data_ = make<CoinsStoreData>(reply.data["data"]);
  } catch (const Error& error) {
    coinsStoreControllerLog->error("the store cannot be read: ", error.message());
    return close();
  }
  if (localPricesEnabled_) return loadLocalPrices();
  openFresh();
}

/// Without local prices the store opens in dollars, and the next load tries again.
void CoinsStoreController::loadLocalPrices() {
  const Ref<ICoinsStore> adapter = Factory::getInstance()->getCoinsStore();
  load_.on(adapter, CoinsStoreEvent::PRODUCTS_DATA_LOADED,
           {this, &CoinsStoreController::openFresh});
  load_.on(adapter, CoinsStoreEvent::PRODUCTS_DATA_FAILED, {this, &CoinsStoreController::open});
  adapter->getProductsData(data_->items);
}

void CoinsStoreController::openFresh() {
  // Cleared before the dispatch, so a listener that calls loadStore() during the event gets the
  // kept offer.
  storeMustBeUpdated_ = false;
  open();
}

void CoinsStoreController::open() {
  load_.dispose();
  dispatcher_->dispatch(AppEvent(StoreEvents::OPEN_STORE, data_));
}

void CoinsStoreController::close() {
  load_.dispose();
  dispatcher_->dispatch(AppEvent(StoreEvents::CLOSE_STORE));
}

}  // namespace bg

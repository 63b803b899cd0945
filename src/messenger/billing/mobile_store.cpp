/*
 * Hands out one store per world, created on first use, and announces the priced products, or a
 * failure when there are none.
 */
#include "messenger/billing/mobile_store.h"

#include "messenger/billing/google_play_store.h"

namespace bg {

Ref<MobileStore> MobileStore::getInstance() {
  static const PerWorld<GooglePlayStore> store;
  return &*store;
}

void MobileStore::completeProductsData() {
  if (productsData.empty()) return dispatch(CoinsStoreEvent(CoinsStoreEvent::PRODUCTS_DATA_FAILED));
  dispatch(CoinsStoreEvent(CoinsStoreEvent::PRODUCTS_DATA_LOADED, productsData));
}

}  // namespace bg

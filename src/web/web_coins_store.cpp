/*
 * Sells coin packages through the hosting page and converts their prices to the player's currency.
 * A purchase looks up the package and passes the page a dictionary; a price request asks the
 * social adapter for the exchange rate, converts the items and ends in a LOADED or FAILED event.
 */
#include "web/web_coins_store.h"

#include "app/services/factory.h"
#include "app/services/purchase_source.h"
#include "framework/records/from_json.h"
#include "store/coins/coins_store_data.h"
#include "store/coins/page_purchase.h"

namespace bg {

namespace {

struct UserCurrency {
  double usd_exchange_inverse = 0;
  Text user_currency;
};
FIELDS(UserCurrency, usd_exchange_inverse, user_currency)

}  // namespace

Ref<WebCoinsStore> WebCoinsStore::getInstance() {
  static const PerWorld<WebCoinsStore> store;
  return &*store;
}

void WebCoinsStore::purchaseProduct(const Text& productId, std::int32_t, const Value& storeData) {
  // The store comes wrapped as an object, not as JSON data, so the typed read below is made only
  // for this kind.
  if (storeData.kind() != Value::Kind::Other) return;
  const auto store = storeData.as<Ref<CoinsStoreData>>();
  const Ref<CoinsStoreItemVO> item = store->findItem(productId);
  if (!item) return;
  purchaseThroughPage({{"product", item->category},
                       {"item_id", "item_" + productId},
                       {"source", "Coins Store"},
                       {"click_source", PurchaseSource::BUY_PANEL},
                       {"store_id", store->id}});
}

void WebCoinsStore::getProductsData(const List<Ref<CoinsStoreItemVO>>& items) {
  const auto fail = [this] { dispatch(CoinsStoreEvent(CoinsStoreEvent::PRODUCTS_DATA_FAILED)); };
  const auto convert = [this, items, fail](const SocialEvent& answer) {
    if (items.empty() || !answer.data.isDict()) return fail();
    const auto currency = fromJson<UserCurrency>(answer.data);
    // Written as a negation so that NaN fails too, as does the default of 0.
    if (!(currency.usd_exchange_inverse > 0)) return fail();
    for (const Ref<CoinsStoreItemVO>& item : items) {
      // The caller's own items are changed: a price of 5 at a rate of 0.9 is set as 4.5.
      item->setPrice(item->price * currency.usd_exchange_inverse, currency.user_currency);
    }
    dispatch(CoinsStoreEvent(CoinsStoreEvent::PRODUCTS_DATA_LOADED, items));
  };
  social()->getUserCurrency(Promise::addPromise(this, {this, convert}, {this, fail}));
}

}  // namespace bg

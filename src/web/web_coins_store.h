#pragma once

#include "app/services/i_coins_store.h"

namespace bg {

/// The coin-purchase adapter of the web and local editions, in which the hosting page takes the
/// payment. It raises nothing on the app bus.
class WebCoinsStore final : public ICoinsStore {
 public:
  static Ref<WebCoinsStore> getInstance();

  /// Takes the id of a package of the CoinsStoreData; with any other it does nothing.
  void purchaseProduct(const Text& productId, std::int32_t quantity,
                       const Value& storeData) override;
  /// Converts at the exchange rate of the player's social-network account.
  void getProductsData(const List<Ref<CoinsStoreItemVO>>& items) override;
  void completeProductsData() override {}
};

}  // namespace bg

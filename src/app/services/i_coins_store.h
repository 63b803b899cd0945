#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

class CoinsStoreItemVO;

/// Answers to ICoinsStore::getProductsData().
class CoinsStoreEvent final : public Event {
 public:
  static constexpr const char* PRODUCTS_DATA_LOADED = "ProductsDataLoaded";
  static constexpr const char* PRODUCTS_DATA_FAILED = "ProductsDataFailed";

  explicit CoinsStoreEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  const Value data;  ///< the items that have their prices now
};

/// Where the player pays real money for coins.
class ICoinsStore : public EventDispatcher {
 public:
  /// Begins a purchase; the app bus tells how it ends. The "id" of the store data names the offer
  /// that it was made from.
  virtual void purchaseProduct(const Text& productId, std::int32_t quantity = 1,
                               const Value& storeData = {}) = 0;
  /// Asks for prices in the player's currency.
  virtual void getProductsData(const List<Ref<CoinsStoreItemVO>>& items) = 0;
  /// Answers with the prices that are known by now.
  virtual void completeProductsData() = 0;
};

}  // namespace bg

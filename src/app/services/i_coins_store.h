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

  const Value data;  ///< the items, with their prices set
};

/// Sells coins for real money.
class ICoinsStore : public EventDispatcher {
 public:
  /// Starts a purchase, whose outcome is dispatched on the app bus. The "id" of the store data
  /// names the offer.
  virtual void purchaseProduct(const Text& productId, std::int32_t quantity = 1,
                               const Value& storeData = {}) = 0;
  /// Asks for prices in the player's currency.
  virtual void getProductsData(const List<Ref<CoinsStoreItemVO>>& items) = 0;
  /// Answers with the prices known so far.
  virtual void completeProductsData() = 0;
};

}  // namespace bg

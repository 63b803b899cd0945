#pragma once

#include "runtime/data/record.h"

namespace bg {

/// A coin package that the player can buy.
class StoreItemVO : public Object {
 public:
  std::int32_t id = 0;
  Text name;
  Text category;
  Text url;          ///< the address of its picture
  double price = 0;  ///< in US dollars, until the player's own currency is known
  std::int32_t amount = 0;
  Text mobileStoreID;  ///< the product id in the platform's store
  List<Value> bonusIcons = List<Value>::make();
  Text currency;

  Text stringID() const { return std::to_string(id); }
  void setPrice(double newPrice, const Text& newCurrency);

  /// Throws an Error that names a missing key.
  void update(const Value& json);
};
FIELDS(StoreItemVO, id, name, category, url, price, amount, mobileStoreID, bonusIcons)
JSON_KEYS(StoreItemVO, {"mobileStoreID", "mobile_store_id"}, {"bonusIcons", "icons"})

}  // namespace bg

#pragma once

#include "runtime/data/record.h"

namespace bg {

/// A coin package that the player can buy.
class StoreItemVO : public Object {
 public:
  std::int32_t id = 0;
  Text name;
  Text category;
  Text url;          ///< of its picture
  double price = 0;  ///< in US dollars, until the player's own currency is known
  std::int32_t amount = 0;
  Text mobileStoreID;  ///< how the device's store knows it
  List<Value> bonusIcons = List<Value>::make();
  Text currency;

  Text stringID() const { return std::to_string(id); }
  void setPrice(double newPrice, const Text& newCurrency);

  /// An Error names what the object lacks.
  void update(const Value& json);
};
FIELDS(StoreItemVO, id, name, category, url, price, amount, mobileStoreID, bonusIcons)
JSON_KEYS(StoreItemVO, {"mobileStoreID", "mobile_store_id"}, {"bonusIcons", "icons"})

}  // namespace bg

/*
 * Reads a coin package from JSON; the currency is not among those fields and comes through
 * setPrice.
 */
#include "config/store_item_vo.h"

#include "framework/records/from_json.h"

namespace bg {

void StoreItemVO::setPrice(double newPrice, const Text& newCurrency) {
  price = newPrice;
  currency = newCurrency;
}

void StoreItemVO::update(const Value& json) {
  readWhole(*this, json);
}

}  // namespace bg

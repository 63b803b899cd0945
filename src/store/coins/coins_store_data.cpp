/*
 * Turns the server's description of the coins store into typed fields and a list of packages, and
 * finds packages by id. The constructor refuses an offer without packages, so code that holds a
 * finished object can count on at least one.
 */
#include "store/coins/coins_store_data.h"

#include "framework/records/from_json.h"

namespace bg {

CoinsStoreData::CoinsStoreData(const Value& data) {
  requireData(data);
  id = convertToInt(data, ID_FIELD);
  // The kind of store follows from the keys: without a string under the dynamic background key the
  // store is legacy, and its picture is read from the static key instead.
  isLegacy = !hasString(data, BACKGROUND_FIELD);
  background = convertToString(data, isLegacy ? BACKGROUND_STATIC_FIELD : BACKGROUND_FIELD);
  tabTitle = convertToString(data, TAB_TITLE_FIELD);
  buttonTitle = convertToString(data, BUTTON_TITLE_FIELD);
  isSale = convertToBoolean(data, IS_SALE_FIELD);
  discountInPercent = convertToNumber(data, DISCOUNT_IN_PERCENT_FIELD);
  requestID = convertToInt(data, REQUEST_ID_FIELD);
  defaultItemID = convertToInt(data, DEFAULT_ITEM_ID_FIELD);
  topDefaultItemID = convertToInt(data, TOP_DEFAULT_ITEM_ID_FIELD);
  coinsAmountColor = convertToUint(data, COINS_AMOUNT_COLOR_FIELD);
  priceColor = convertToUint(data, PRICE_COLOR_FIELD);

  hasPropery(data, ITEMS_FIELD);
  for (const Value& item : fromJson<List<Value>>(data[ITEMS_FIELD])) {
    items.add(make<CoinsStoreItemVO>(item));
  }
  if (items.empty()) throw Error(toString() + "data has 0 items!");
}

Ref<CoinsStoreItemVO> CoinsStoreData::getItemByID(std::int32_t itemId) const {
  // The index is tested before it is lowered, so three packages are visited as 2, 1, 0 and the
  // unsigned counter ends the loop without another access.
  for (std::size_t i = items.size(); i-- > 0;) {
    if (items[i]->id == itemId) return items[i];
  }
  throw Error(toString() + ".getItemByID: there is not item with id " + std::to_string(itemId));
}

Ref<CoinsStoreItemVO> CoinsStoreData::findItem(const Text& stringID) const {
  for (const Ref<CoinsStoreItemVO>& item : items) {
    if (item->stringID() == stringID) return item;
  }
  return nullptr;
}

}  // namespace bg

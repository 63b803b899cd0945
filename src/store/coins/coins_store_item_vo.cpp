/*
 * Reads the common package fields through update(), then the chip picture, whose key must be
 * present.
 */
#include "store/coins/coins_store_item_vo.h"

#include "framework/records/from_json.h"

namespace bg {

CoinsStoreItemVO::CoinsStoreItemVO(const Value& data) {
  update(data);
  if (!data.as<Dict>().has(CHIP_FIELD)) throw Error("CoinsStoreItemVO data has no chip");
  chip = fromJson<Text>(data[CHIP_FIELD]);
}

}  // namespace bg

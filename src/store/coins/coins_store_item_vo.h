#pragma once

#include "config/store_item_vo.h"

namespace bg {

/// One package of the coins store.
class CoinsStoreItemVO final : public StoreItemVO {
 public:
  static constexpr const char* CHIP_FIELD = "chip";

  /// An Error names the key that the object lacks.
  explicit CoinsStoreItemVO(const Value& data);

  Text chip;  ///< the address of its picture
};

}  // namespace bg

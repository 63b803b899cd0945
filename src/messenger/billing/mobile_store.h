#pragma once

#include "app/services/i_coins_store.h"
#include "store/coins/coins_store_item_vo.h"

namespace bg {

/// The coin-purchase adapter of phones and tablets.
class MobileStore : public ICoinsStore {
 public:
  /// A GooglePlayStore on every device. The first call starts billing.
  static Ref<MobileStore> getInstance();

  void completeProductsData() override;

 protected:
  List<Ref<CoinsStoreItemVO>> items;  ///< of the last price query
  List<Ref<CoinsStoreItemVO>> productsData = List<Ref<CoinsStoreItemVO>>::make();  ///< priced
};

}  // namespace bg

#pragma once

#include "app/services/i_coins_store.h"

#include <vector>

namespace bg {

/// Records the purchases that views ask for. The test raises their endings on the app bus.
class RecordingCoinsStore final : public ICoinsStore {
 public:
  void purchaseProduct(const Text& productId, std::int32_t, const Value& data) override {
    products.push_back(productId);
    storeData = data;
  }
  void getProductsData(const List<Ref<CoinsStoreItemVO>>&) override {}
  void completeProductsData() override {}

  std::vector<Text> products;
  Value storeData;  ///< of the latest purchase
};

}  // namespace bg

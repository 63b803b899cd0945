/*
 * Turns a paid purchase into the request that reports it. The constructor copies the billing data
 * into the fields of IPurchaseData, and the serializer reads only those.
 */
#include "messenger/billing/purchase_data.h"

#include "app/debug/test_unit.h"
#include "store/coins/store_ids_enum.h"

namespace bg {

Dict PurchaseSerializer::serialize(const IPurchaseData& purchase) {
  const bool mocksCrash = TestUnit::isActive(TestUnitsEnum::MOCK_AFTER_CRASH);
  return {{METHOD_FIELD, "reportPurchase"},
          {STORE_ID_FIELD, mocksCrash ? Text(StoreIDsEnum::AFTER_CRASH) : purchase.storeID},
          {RECEIPT_FIELD, purchase.receipt},
          {SIGNATURE_FIELD, purchase.signature},
          {SOURCE_FIELD, purchase.source}};
}

GooglePlayPurchaseData::GooglePlayPurchaseData(const BillingPurchase& purchase,
                                               const Text& purchaseSource, const Text& offerId) {
  // An empty offer id becomes AFTER_CRASH, so a purchase without a known offer is still reported
  // under a store id.
  storeID = offerId.empty() ? Text(StoreIDsEnum::AFTER_CRASH) : offerId;
  receipt = purchase.json;
  signature = purchase.signature;
  source = purchaseSource;
}

}  // namespace bg

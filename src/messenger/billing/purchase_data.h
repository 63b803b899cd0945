#pragma once

#include "messenger/billing/billing_extension.h"

namespace bg {

/// A paid purchase, as it is reported to the game server.
class IPurchaseData : public Object {
 public:
  /// The request of the report.
  virtual Dict serialize() const = 0;
  /// A text for logs, without the receipt and its signature.
  virtual Text toString() const = 0;

  Text storeID;  ///< where it was offered
  Text receipt;
  Text signature;
  Text source;  ///< a PurchaseSource, or null
};

class PurchaseSerializer final {
 public:
  static constexpr const char* METHOD_FIELD = "method";
  static constexpr const char* STORE_ID_FIELD = "store_id";
  static constexpr const char* RECEIPT_FIELD = "receipt";
  static constexpr const char* SIGNATURE_FIELD = "signature";
  static constexpr const char* SOURCE_FIELD = "source";

  static Dict serialize(const IPurchaseData& purchase);
};

class GooglePlayPurchaseData final : public IPurchaseData {
 public:
  /// Without a store id it counts as paid in an earlier run.
  GooglePlayPurchaseData(const BillingPurchase& purchase, const Text& purchaseSource,
                         const Text& offerId = {});

  Dict serialize() const override { return PurchaseSerializer::serialize(*this); }
  Text toString() const override { return "[ GooglePlayPurchaseData store=" + storeID + " ]"; }
};

}  // namespace bg

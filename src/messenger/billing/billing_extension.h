#pragma once

#include "runtime/core/event.h"
#include "runtime/data/record.h"

namespace bg {

struct ItemDetails {
  Text itemId;
  Text title;
  Text description;
  Text price;  ///< as the player reads it
  double priceAmountMicros = 0;
  Text priceCurrencyCode;

  double priceInUnits() const { return priceAmountMicros / 1'000'000; }
};
FIELDS(ItemDetails, itemId, title, description, price, priceAmountMicros, priceCurrencyCode)

/// A purchase that the player owns until it is consumed. Only its ids may be logged.
struct BillingPurchase {
  static constexpr const char* IN_APP = "inapp";  ///< the type of a one-time product

  Text itemId;
  Text itemType;
  Text purchaseToken;
  Text json;  ///< exactly as it was signed
  Text signature;
};
FIELDS(BillingPurchase, itemId, itemType, purchaseToken, json, signature)

struct BillingOutcome {
  static constexpr std::int32_t USER_CANCELED = -1005;

  Text itemId;
  std::int32_t errorId = 0;
  Text text;
  List<BillingPurchase> purchases;
  List<ItemDetails> details;
};

/// The answer to an operation of the billing service.
struct BillingEvent final : Event, BillingOutcome {
  static constexpr const char* SERVICE_READY = "serviceReady";
  static constexpr const char* NOT_SUPPORTED = "notSupported";
  static constexpr const char* DETAILS_LOADED = "detailsLoaded";          ///< details
  static constexpr const char* DETAILS_FAILED = "detailsFailed";          ///< text
  static constexpr const char* PURCHASE_SUCCEEDED = "purchaseSucceeded";  ///< itemId, purchases
  static constexpr const char* PURCHASE_FAILED = "purchaseFailed";        ///< itemId, errorId, text
  static constexpr const char* INVENTORY_LOADED = "inventoryLoaded";      ///< purchases
  static constexpr const char* INVENTORY_FAILED = "inventoryFailed";      ///< errorId, text
  static constexpr const char* CONSUME_SUCCEEDED = "consumeSucceeded";    ///< itemId
  static constexpr const char* CONSUME_FAILED = "consumeFailed";          ///< itemId, errorId, text

  BillingEvent(const char* type, BillingOutcome outcome)
      : Event(type), BillingOutcome(std::move(outcome)) {}
};

/// The Google Play billing extension. Operations answer with a BillingEvent in a later step. This
/// base is a device without billing.
class BillingExtension : public EventDispatcher {
 public:
  virtual bool isSupported() { return false; }
  virtual void startBillingService(const Text& /*publicKey*/) {}
  virtual bool isBillingServiceRunning() { return false; }
  virtual void loadItemDetails(const List<Text>& /*productIds*/) {}
  /// Opens the platform's purchase dialog.
  virtual void purchaseItem(const Text& /*productId*/) {}
  virtual void loadPlayerInventory() {}
  virtual void consumeItem(const Text& /*productId*/) {}
};

}  // namespace bg

#pragma once

#include "messenger/billing/billing_extension.h"

#include <functional>
#include <set>
#include <vector>

namespace bg {

/// Stands in for the billing service; no money is involved. The local server knows the products and
/// signs the receipts, and the inventory is kept on the device. It has no dialog to see: the driver
/// says what the player does there (docs/driver.md lists the `billing` commands).
class DesktopBilling final : public BillingExtension {
 public:
  DesktopBilling();

  bool isSupported() override;
  void startBillingService(const Text& publicKey) override;
  bool isBillingServiceRunning() override { return isRunning_; }
  void loadItemDetails(const List<Text>& productIds) override;
  void purchaseItem(const Text& productId) override;
  void loadPlayerInventory() override;
  void consumeItem(const Text& productId) override;

  /// The purchases that were paid and not yet consumed.
  static List<BillingPurchase> inventory();

 private:
  void order(const Text& kind, const Text& content);
  /// Whether the driver has ordered the operation to fail, once.
  bool takeFailure(const char* operation) { return failing_.erase(operation) > 0; }
  void closeDialog();
  /// `done` hears whether the product is owned now.
  void pay(const Text& productId, const Text& itemType, const std::function<void(bool)>& done);
  void ask(const Dict& fields, const std::function<void(const Value&)>& done);
  void answer(const char* type, const BillingOutcome& outcome = {});

  bool isRunning_ = false;
  Text choice_ = "pay";
  Text productInDialog_;
  std::set<std::string> failing_;
};

}  // namespace bg

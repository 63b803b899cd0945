#pragma once

#include "app/services/answer_wait.h"
#include "messenger/billing/mobile_store.h"
#include "messenger/extensions/extensions.h"

#include <map>
#include <optional>
#include <set>

namespace bg {

class AppEvent;
class BGLoaderEvent;

/// Sells products through Google Play billing; inert on a device without it.
///
/// A paid purchase is collected from the player's inventory, reported to the game server, and
/// consumed only when the server's reply names it. Until then it stays owned, so no crash or lost
/// reply costs the player the coins. Each AppEvent::PURCHASE_BEGIN leads to exactly one ending.
class GooglePlayStore final : public MobileStore {
 public:
  GooglePlayStore();

  /// Settles earlier purchases first. One of the same product that was paid but never credited
  /// serves the request, so that a player who tries again does not pay twice. One of another
  /// product that cannot be settled waits for the next request.
  void purchaseProduct(const Text& productId, std::int32_t quantity,
                       const Value& storeData) override;
  void getProductsData(const List<Ref<CoinsStoreItemVO>>& packages) override;

 private:
  /// What the shaded app is waiting for.
  enum class Step {
    IDLE,
    SETTLING,    ///< the inventory, before a request
    LOOKING_UP,  ///< the item details
    IN_DIALOG,   ///< the player; the only step without a time-out
    COLLECTING,  ///< the inventory, after the payment
    REPORTING,   ///< the game server
  };

  BillingExtension& use(const char* action);
  void subscribe();
  void serviceReady();
  void screenChanged(const AppEvent& event);
  void begin(Step step);
  void enter(Step step);

  void lookUpProduct();
  void detailsLoaded(const BillingEvent& event);
  void detailsFailed(const BillingEvent& event);
  void setLocalPrices(const List<ItemDetails>& details);
  void buy(const ItemDetails& product);
  void purchaseSucceeded(const BillingEvent& event);
  void purchaseFailed(const BillingEvent& event);

  void reloadInventory();
  void inventoryLoaded(const BillingEvent& event);
  void inventoryFailed(const BillingEvent& event);
  bool isBeingSettled(const BillingPurchase& purchase) const;
  void goOnWithoutReport();
  void consume(const BillingPurchase& purchase);
  void consumeSucceeded(const BillingEvent& event);
  void consumeFailed(const BillingEvent& event);

  void report(const BillingPurchase& purchase);
  void reportAnswered(const BGLoaderEvent& event);
  void succeed(const Value& reply);
  bool isOfAnotherProduct() const;
  void settleNext();
  void fail();
  void endSilently();
  void timedOut();
  void end(const char* event);

  const Ref<BillingExtension> billing_ = Extensions->billing;
  const Ref<AnswerWait> wait_ = make<AnswerWait>();
  bool isReady_ = false;
  List<Text> waitingPriceQuery_;

  Step step_ = Step::IDLE;
  Text productId_;  // of the last request
  Text storeId_;
  bool isRequestWaiting_ = false;  // for earlier purchases to be settled
  std::optional<ItemDetails> selectedProduct_;

  bool mayOwnPurchases_ = true;
  BillingPurchase reported_;  // of the step REPORTING
  std::set<std::string> judgedTokens_;
  std::map<std::string, std::string> consuming_;  // tokens by product id
  // Until the next request or session, which reports these purchases again:
  std::map<std::string, BillingPurchase> reports_;  // unanswered, by receipt
  std::set<std::string> postponedTokens_;
};

}  // namespace bg

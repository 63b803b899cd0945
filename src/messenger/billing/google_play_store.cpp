/*
 * Sells coin packages through Google Play and settles what was paid. A request looks up its
 * product, opens the dialog, finds the payment in the inventory, reports it and consumes it once
 * it is judged; each consumption reloads the inventory, which brings up the next purchase. `step_`
 * holds the stage of the current purchase and decides which events count. Purchases in progress
 * are tracked apart from it, so that late answers still find theirs: `reports_` by receipt,
 * `consuming_` by item, and the judged and postponed ones by token.
 */
#include "messenger/billing/google_play_store.h"

#include "app/app.h"
#include "app/debug/bg_console.h"
#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/anes_enum.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/records/qdrjson.h"
#include "messenger/billing/purchase_data.h"
#include "messenger/extensions/apps_flyer.h"
#include "model/player/my_wallet.h"
#include "runtime/formats/json.h"
#include "runtime/inject/inject.h"
#include "store/coins/coins_store_data.h"

#include <algorithm>

namespace bg {

namespace {

constexpr const char* LOAD_INVENTORY = "loadPlayerInventory";
constexpr const char* LOAD_DETAILS = "loadItemDetails";

const PerWorld<Logger> googlePlayStoreLog{"GooglePlayStore", 100};

// The store data is either plain data with an "id" or a wrapped `CoinsStoreData`, whose numeric id
// is turned into text.
Text idOf(const Value& storeData) {
  if (storeData.kind() != Value::Kind::Other) return fromJson<Text>(storeData["id"]);
  return std::to_string(storeData.as<Ref<CoinsStoreData>>()->id);
}

// Purchases of other types are neither reported nor consumed here.
bool isOneTime(const BillingPurchase& purchase) {
  return purchase.itemType == BillingPurchase::IN_APP;
}

// True if the reply repeats this purchase's product and token. A receipt that raises an `Error`
// while it is read counts as no match.
bool carriesReceipt(const Value& reply, const BillingPurchase& purchase) {
  try {
    const Value receipt = parseJson(reply["receipt"].as<Text>());
    return receipt["productId"] == Value(purchase.itemId) &&
           receipt["purchaseToken"] == Value(purchase.purchaseToken);
  } catch (const Error&) {
    return false;
  }
}

/// The account that paid may have signed out before it heard.
bool isCreditedToAnother(const Value& reply) {
  const auto userId = fromJson<std::int32_t>(reply["user_id"]);
  // An id of 0 names no other player, so it does not count as another account.
  return userId != 0 && userId != Globals->userId;
}

/// It goes into the crash diary, so it must hold no receipt or token.
void announceInventory(const Value& result) {
  App::dispatchEvent(
      AppEvent::ANE_RESULT,
      Dict{{"id", ANEsEnum::ANDROID_AIB}, {"action", LOAD_INVENTORY}, {"result", result}});
}

void refreshBalance() {
  if (const Ref<MyWallet> wallet = MyWallet::instance()) wallet->getCoins();
}

}  // namespace

GooglePlayStore::GooglePlayStore() {
  // Without billing nothing is subscribed, so `serviceReady` never runs.
  if (!use("isSupported").isSupported()) return;
  extensionCreated(ANEsEnum::ANDROID_AIB);
  // Listening starts before the service does, so that its first answer is heard.
  subscribe();
  googlePlayStoreLog->info("Starting billing service...");
  use("startBillingService").startBillingService(AppSettings->GOOGLE_PUBLIC_KEY);
}

// Calls to the extension go through here, so that each is noted under its action's name.
BillingExtension& GooglePlayStore::use(const char* action) {
  extensionUsed(ANEsEnum::ANDROID_AIB, action);
  return *billing_;
}

void GooglePlayStore::subscribe() {
  using Self = GooglePlayStore;
  billing_->listen(BillingEvent::SERVICE_READY, {this, &Self::serviceReady});
  billing_->listen(BillingEvent::NOT_SUPPORTED,
                   {this, [this] {
                      isReady_ = false;
                      googlePlayStoreLog->info("billing is not supported");
                    }});
  billing_->listen(BillingEvent::DETAILS_LOADED, {this, &Self::detailsLoaded});
  billing_->listen(BillingEvent::DETAILS_FAILED, {this, &Self::detailsFailed});
  billing_->listen(BillingEvent::PURCHASE_SUCCEEDED, {this, &Self::purchaseSucceeded});
  billing_->listen(BillingEvent::PURCHASE_FAILED, {this, &Self::purchaseFailed});
  billing_->listen(BillingEvent::INVENTORY_LOADED, {this, &Self::inventoryLoaded});
  billing_->listen(BillingEvent::INVENTORY_FAILED, {this, &Self::inventoryFailed});
  billing_->listen(BillingEvent::CONSUME_SUCCEEDED, {this, &Self::consumeSucceeded});
  billing_->listen(BillingEvent::CONSUME_FAILED, {this, &Self::consumeFailed});
  service()->listen(BGLoaderEvent::PURCHASE_COMPLETE, {this, &Self::reportAnswered});
  service()->listen(BGLoaderEvent::PURCHASE_ITEM_FAIL, {this, &Self::reportAnswered});
  const auto sessionExpired = [this] {
    // In the other steps no report is awaited that the expired session could leave unanswered.
    if (step_ == Step::REPORTING) fail();
  };
  App::addEventListener(AppEvent::SESSION_EXPIRED, {this, sessionExpired});
  Inject<EventDispatcher>()->listen(AppEvent::STATES_TRANSITION, {this, &Self::screenChanged});
}

void GooglePlayStore::serviceReady() {
  isReady_ = true;
  // Prices asked for before the service ran are fetched now. The exchange empties the field, so a
  // second ready event does not repeat the query.
  if (const List<Text> ids = std::exchange(waitingPriceQuery_, nullptr)) {
    use(LOAD_DETAILS).loadItemDetails(ids);
  }
  // Finds purchases that were paid earlier and never settled.
  reloadInventory();
}

/// A report of the session before is never answered, so a new session settles what is left.
void GooglePlayStore::screenChanged(const AppEvent& event) {
  const bool isNewSession = event.data["prev_state"] == Value(Screens::LOAD) &&
                            event.data["curr_state"] == Value(Screens::LOBBY);
  if (!isReady_ || !isNewSession) return;
  // An open dialog may still end in a payment, so it is left running.
  if (step_ != Step::IN_DIALOG) endSilently();
  // Forgetting these makes their purchases open again for `inventoryLoaded`. `judgedTokens_` is
  // kept, so a judged purchase is consumed without a second report.
  reports_.clear();
  postponedTokens_.clear();
  reloadInventory();
}

void GooglePlayStore::getProductsData(const List<Ref<CoinsStoreItemVO>>& packages) {
  // Kept because `setLocalPrices` later matches the loaded details against these packages.
  items = packages;
  auto ids = List<Text>::make();
  for (const Ref<CoinsStoreItemVO>& item : items) {
    if (!item->mobileStoreID.empty()) ids.add(item->mobileStoreID);
  }
  if (use("isBillingServiceRunning").isBillingServiceRunning()) {
    use(LOAD_DETAILS).loadItemDetails(ids);
  } else {
    waitingPriceQuery_ = ids;
  }
}

void GooglePlayStore::setLocalPrices(const List<ItemDetails>& details) {
  productsData = List<Ref<CoinsStoreItemVO>>::make();
  for (const Ref<CoinsStoreItemVO>& item : items) {
    const auto found = std::ranges::find(details, item->mobileStoreID, &ItemDetails::itemId);
    // A package for which the store returned no details is left out of `productsData`.
    if (found == details.end()) continue;
    item->setPrice(found->priceInUnits(), found->priceCurrencyCode);
    productsData.add(item);
  }
  completeProductsData();
}

// From the request to the payment.

void GooglePlayStore::purchaseProduct(const Text& productId, std::int32_t, const Value& storeData) {
  // One request runs at a time; a further one is dropped without an event.
  if (!isReady_ || step_ != Step::IDLE) return;
  productId_ = productId;
  storeId_ = idOf(storeData);
  Globals->isPurchaseProcessing = true;
  googlePlayStoreLog->info("purchaseProduct, id: ", productId);
  isRequestWaiting_ = true;
  reports_.clear();
  postponedTokens_.clear();
  // Google Play does not sell a one-time product again while it is owned, so possible leftovers
  // are settled before the lookup.
  if (!mayOwnPurchases_) return lookUpProduct();
  begin(Step::SETTLING);
  reloadInventory();
}

// For a purchase that starts from the outside view: it also announces the beginning, which `enter`
// does not.
void GooglePlayStore::begin(Step step) {
  enter(step);
  App::dispatchEvent(AppEvent::PURCHASE_BEGIN);
}

void GooglePlayStore::enter(Step step) {
  step_ = step;
  // The player may take any time in the dialog, and an idle store waits for nothing. The other
  // steps run against the timer.
  if (step == Step::IDLE || step == Step::IN_DIALOG) return wait_->end();
  wait_->begin({this, &GooglePlayStore::timedOut});
}

void GooglePlayStore::lookUpProduct() {
  // Cleared first, so that a later inventory answer does not start the same request again.
  isRequestWaiting_ = false;
  // Settling an older purchase may have passed through `end`, which cleared this flag.
  Globals->isPurchaseProcessing = true;
  if (step_ == Step::IDLE) {
    begin(Step::LOOKING_UP);
  } else {
    enter(Step::LOOKING_UP);
  }
  BgConsole::print("loadProduct:" + productId_);
  use(LOAD_DETAILS).loadItemDetails({productId_});
}

void GooglePlayStore::detailsLoaded(const BillingEvent& event) {
  for (const ItemDetails& item : event.details) {
    googlePlayStoreLog->info(item.itemId, ", ", item.title, ", ", item.description, ", ",
                             item.price);
  }
  // Outside a lookup the details belong to the price query of `getProductsData`.
  if (step_ != Step::LOOKING_UP) {
    if (SessionGlobals::DYNAMIC_PRICES_ENABLED && items) setLocalPrices(event.details);
    return;
  }
  const auto found = std::ranges::find(event.details, productId_, &ItemDetails::itemId);
  if (found != event.details.end()) return buy(*found);
  const Text problem = "fail: there is no such product " + productId_;
  googlePlayStoreLog->warn(problem);
  BgConsole::print(problem);
  end(AppEvent::PURCHASE_FAIL);
}

void GooglePlayStore::detailsFailed(const BillingEvent& event) {
  googlePlayStoreLog->warn("onProductDetailsFailed: ", event.text);
  if (step_ == Step::LOOKING_UP) end(AppEvent::PURCHASE_FAIL);
}

void GooglePlayStore::buy(const ItemDetails& product) {
  // Kept beyond the dialog, because `purchaseFailed` and `succeed` report its price.
  selectedProduct_ = product;
  enter(Step::IN_DIALOG);
  BgConsole::print("selectedProduct: " + QDRJSON::logText(product));
  BillingExtension& billing = use("purchaseItem");
  App::trackFacebookAppEvent(FacebookAppEvent::INITITATED_CHECKOUT, product.priceInUnits());
  billing.purchaseItem(product.itemId);
}

// The purchase in the event is not reported directly. The reloaded inventory supplies it, so new
// and leftover purchases take the same path through `inventoryLoaded`.
void GooglePlayStore::purchaseSucceeded(const BillingEvent& event) {
  googlePlayStoreLog->info("purchased ", event.itemId);
  mayOwnPurchases_ = true;
  if (step_ == Step::IN_DIALOG) enter(Step::COLLECTING);
  reloadInventory();
}

void GooglePlayStore::purchaseFailed(const BillingEvent& event) {
  googlePlayStoreLog->warn("the purchase of ", event.itemId, " failed: ", event.text);
  if (step_ != Step::IN_DIALOG) return;
  Shell::instance()->showPurchaseCompleteMessage(false);
  if (event.errorId != BillingOutcome::USER_CANCELED) {
    mayOwnPurchases_ = true;  // an error does not prove that nothing was paid
    return end(AppEvent::PURCHASE_FAIL);
  }
  // A cancellation leaves `mayOwnPurchases_` as it was, so it does not by itself force the next
  // request to settle first.
  App::trackFacebookAppEvent(FacebookAppEvent::PURCHASE_CANCELED, selectedProduct_->priceInUnits());
  end(AppEvent::PURCHASE_CANCEL);
}

// The inventory.

void GooglePlayStore::reloadInventory() {
  googlePlayStoreLog->info("reloadInventory");
  use(LOAD_INVENTORY).loadPlayerInventory();
}

/// Reports one purchase, the requested one first. The next follows when that one has been consumed.
void GooglePlayStore::inventoryLoaded(const BillingEvent& event) {
  auto productIds = List<Text>::make();
  for (const BillingPurchase& purchase : event.purchases) productIds.add(purchase.itemId);
  announceInventory(productIds);
  mayOwnPurchases_ = std::ranges::any_of(event.purchases, isOneTime);

  // During a lookup, a dialog or a report the answer just updates `mayOwnPurchases_`; starting a
  // report here would replace the step in progress.
  if (step_ != Step::IDLE && step_ != Step::SETTLING && step_ != Step::COLLECTING) return;
  if (Globals->guid().empty()) return endSilently();  // the next lobby settles them
  const auto isOpen = [this](const BillingPurchase& purchase) {
    return isOneTime(purchase) && !isBeingSettled(purchase);
  };
  const auto isRequested = [&](const BillingPurchase& purchase) {
    return purchase.itemId == productId_ && isOpen(purchase);
  };
  // If the player asked for B and the inventory holds A and B, B is taken. If B is already being
  // settled, A is.
  auto next = std::ranges::find_if(event.purchases, isRequested);
  if (next == event.purchases.end()) next = std::ranges::find_if(event.purchases, isOpen);
  if (next == event.purchases.end()) return goOnWithoutReport();
  // A judged purchase that is still in the inventory lacks its consumption, not another verdict.
  judgedTokens_.contains(next->purchaseToken) ? consume(*next) : report(*next);
}

void GooglePlayStore::inventoryFailed(const BillingEvent& event) {
  announceInventory("error id: " + std::to_string(event.errorId) + ", text: " + event.text);
  // Handled like an inventory with nothing open, except that `mayOwnPurchases_` keeps its value.
  goOnWithoutReport();
}

// True while a report is unanswered, while a consumption runs, or after either was put off.
// Without this check the reloads would pick the same purchase again and again.
bool GooglePlayStore::isBeingSettled(const BillingPurchase& purchase) const {
  return reports_.contains(purchase.json) || consuming_.contains(purchase.itemId) ||
         postponedTokens_.contains(purchase.purchaseToken);
}

void GooglePlayStore::goOnWithoutReport() {
  // The player has paid, but there is no purchase to report.
  if (step_ == Step::COLLECTING) return fail();
  // While a report is out, its answer or the timeout decides how the request goes on.
  if (isRequestWaiting_ && step_ != Step::REPORTING) lookUpProduct();
}

void GooglePlayStore::consume(const BillingPurchase& purchase) {
  // The answer names just the item, so the token is stored here for `consumeFailed`.
  consuming_[purchase.itemId] = purchase.purchaseToken;
  use("consumeItem").consumeItem(purchase.itemId);
}

void GooglePlayStore::consumeSucceeded(const BillingEvent& event) {
  googlePlayStoreLog->info("consumed ", event.itemId);
  consuming_.erase(event.itemId);
  reloadInventory();
}

void GooglePlayStore::consumeFailed(const BillingEvent& event) {
  googlePlayStoreLog->warn("consume failed, error id: ", event.errorId, ", text: ", event.text);
  if (const auto failed = consuming_.extract(event.itemId)) {
    // The token must be postponed before the reload. Otherwise the inventory would return the
    // judged purchase, and a consumption that keeps failing would repeat without end.
    postponedTokens_.insert(failed.mapped());
  }
  reloadInventory();
}

// The report and the verdict.

void GooglePlayStore::report(const BillingPurchase& purchase) {
  // The receipt is the key because the answer's request carries it, which lets `reportAnswered`
  // match the two.
  reports_[purchase.json] = purchase;
  reported_ = purchase;
  begin(Step::REPORTING);
  App::dispatchEvent(AppEvent::REPORT_PURCHASE,
                     make<GooglePlayPurchaseData>(purchase, Globals->purchaseSource, storeId_));
}

/// The failure event is also that of items bought with coins, whose requests have no receipt.
void GooglePlayStore::reportAnswered(const BGLoaderEvent& event) {
  // Extracting the entry means that a second answer for the same receipt finds nothing and is
  // ignored.
  const auto answered = reports_.extract(fromJson<Text>(Value(event.request)["receipt"]));
  if (!answered) return;
  const BillingPurchase& purchase = answered.mapped();
  const bool isJudged = carriesReceipt(event.data, purchase);
  const bool isForAnother = isJudged && isCreditedToAnother(event.data);
  const bool isConfirmed = isJudged && fromJson<bool>(event.data["success"]);
  googlePlayStoreLog->info("onPurchaseReportComplete, product: ", purchase.itemId,
                           ", confirmed: ", isConfirmed);
  // A verdict is final even when it is a refusal, so the purchase is consumed. An answer without
  // the receipt proves nothing, so the purchase is kept and skipped for now.
  if (isJudged) {
    judgedTokens_.insert(purchase.purchaseToken);
    consume(purchase);
  } else {
    postponedTokens_.insert(purchase.purchaseToken);
  }

  // False for an answer that comes after the timeout, when the step has moved on or another
  // purchase is being reported.
  if (step_ == Step::REPORTING && reported_.json == purchase.json) {
    if (isConfirmed) return succeed(event.data);
    // If the player asked for B and a leftover A is refused, B's request still goes ahead.
    if (isRequestWaiting_ && (isForAnother || isOfAnotherProduct())) return settleNext();
    isForAnother ? endSilently() : fail();
    return reloadInventory();
  }
  if (!isConfirmed) return;
  // The purchase has had its ending, but the player was told that it failed.
  refreshBalance();
  Shell::instance()->showPurchaseCompleteMessage(true);
}

void GooglePlayStore::succeed(const Value& reply) {
  googlePlayStoreLog->info("puchaseSucceed");
  // Success with a leftover of another product keeps the request waiting. Once that is consumed,
  // the reloaded inventory leads on to the lookup.
  if (!isOfAnotherProduct()) isRequestWaiting_ = false;
  refreshBalance();
  // Empty when a leftover is settled before any product has been chosen for the dialog.
  if (selectedProduct_) {
    AppsFlyer::getInstance()->setCurrency(selectedProduct_->priceCurrencyCode);
    App::trackFacebookAppEvent(FacebookAppEvent::PURCHASE, selectedProduct_->priceInUnits());
    if (fromJson<bool>(reply["is_first"])) App::trackFacebookAppEvent(FacebookAppEvent::FTD);
  }
  Shell::instance()->showPurchaseCompleteMessage(true);
  end(AppEvent::PURCHASE_SUCCESS);
}

/// Whether the reported purchase is none that the player has asked for in this run.
bool GooglePlayStore::isOfAnotherProduct() const {
  return reported_.itemId != productId_;
}

/// What cannot be settled does not keep the player from the request that waits.
void GooglePlayStore::settleNext() {
  // `enter` is enough here, since the beginning has already been announced.
  enter(Step::SETTLING);
  reloadInventory();
}

/// A waiting request ends too: the player is not charged again while a purchase is in doubt.
void GooglePlayStore::fail() {
  googlePlayStoreLog->info("puchaseFailed");
  isRequestWaiting_ = false;
  Shell::instance()->showPurchaseCompleteMessage(false);
  end(AppEvent::PURCHASE_FAIL);
}

void GooglePlayStore::timedOut() {
  if (step_ == Step::REPORTING) {
    // The coins may have been credited although no answer arrived. The entry in `reports_` stays,
    // so a late answer can still be matched.
    refreshBalance();
    if (isRequestWaiting_ && isOfAnotherProduct()) return settleNext();
  }
  fail();
}

/// For a purchase about which this player need not hear.
void GooglePlayStore::endSilently() {
  isRequestWaiting_ = false;
  // The event releases whoever waits for the purchase to end, but no message is shown. An idle
  // store has no purchase to end and sends nothing.
  if (step_ != Step::IDLE) end(AppEvent::PURCHASE_FAIL);
}

// The step and the flag are reset before the event goes out, so a listener that starts a new
// purchase in response is not turned away by `purchaseProduct`.
void GooglePlayStore::end(const char* event) {
  enter(Step::IDLE);
  Globals->isPurchaseProcessing = false;
  App::dispatchEvent(event);
}

}  // namespace bg

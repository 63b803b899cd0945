/*
 * Plays the billing service: the game's requests are answered with BillingEvents, while the
 * driver's orders set the dialog's choice, plant failures or pay directly. A purchase waits in
 * productInDialog_ until closeDialog settles it by choice_. Paying asks the local server for a
 * receipt and appends it to the list in secret storage. That list is the record of ownership,
 * which buying, loading and consuming read afresh.
 */
#include "desktop/phone/desktop_billing.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "desktop/phone/delivery_command.h"
#include "desktop/server_reply.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/network/http.h"
#include "runtime/storage/storage.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

constexpr const char* INVENTORY = "billingInventory";
constexpr double DIALOG_SECONDS = 0.6;
constexpr std::int32_t GENERAL_ERROR = 6;
constexpr std::int32_t ALREADY_OWNED = 7;
constexpr std::string_view CHOICES[] = {"pay", "cancel", "error", "hold"};
// These must match the names given to takeFailure. A fail order with another name throws in order
// instead of lying unused in failing_.
constexpr std::string_view OPERATIONS[] = {"start", "details", "inventory", "consume"};

List<Value> storedPurchases() {
  return fromJson<List<Value>>(World::current().storage().secrets().read(INVENTORY));
}

void store(const List<Value>& purchases) {
  World::current().storage().secrets().write(INVENTORY, purchases);
}

BillingOutcome failure(const Text& productId = {}) {
  return {.itemId = productId, .errorId = GENERAL_ERROR, .text = "The billing service has failed"};
}

}  // namespace

DesktopBilling::DesktopBilling() {
  addDeliveryCommand("billing", {this, &DesktopBilling::order});
}

void DesktopBilling::order(const Text& kind, const Text& content) {
  // Own and subscribe pay without the dialog, and their empty callbacks ignore the result. No
  // event is sent, so the product shows up when the inventory is next read.
  if (kind == "own") return pay(content, BillingPurchase::IN_APP, [](bool) {});
  if (kind == "subscribe") return pay(content, "subs", [](bool) {});
  if (kind == "fail" && std::ranges::count(OPERATIONS, std::string_view(content)) > 0) {
    failing_.insert(content);
  } else if (std::ranges::count(CHOICES, std::string_view(kind)) > 0) {
    choice_ = kind;
    // The new choice also settles a dialog that is already open: after hold, an order of pay
    // completes the waiting purchase. With no dialog open it only counts for later ones.
    closeDialog();
  } else {
    throw Error("Billing cannot " + kind + " " + content);
  }
}

bool DesktopBilling::isSupported() {
  return !Environment::isIOSDevice();
}

void DesktopBilling::startBillingService(const Text&) {
  // Asking uses up the planted failure, so the next start succeeds unless another is ordered.
  isRunning_ = !takeFailure("start");
  answer(isRunning_ ? BillingEvent::SERVICE_READY : BillingEvent::NOT_SUPPORTED);
}

void DesktopBilling::loadItemDetails(const List<Text>& productIds) {
  if (takeFailure("details")) return answer(BillingEvent::DETAILS_FAILED, failure());
  ask({{"method", "billingDetails"}, {"productIds", productIds}}, [this](const Value& reply) {
    if (!reply["details"].isList()) return answer(BillingEvent::DETAILS_FAILED, failure());
    answer(BillingEvent::DETAILS_LOADED,
           {.details = fromJson<List<ItemDetails>>(reply["details"])});
  });
}

void DesktopBilling::purchaseItem(const Text& productId) {
  // A stored purchase blocks another of the same product until it is consumed, whatever its item
  // type.
  if (std::ranges::count(inventory(), productId, &BillingPurchase::itemId) > 0) {
    return answer(BillingEvent::PURCHASE_FAILED, {productId, ALREADY_OWNED, "Item already owned"});
  }
  productInDialog_ = productId;
  callLater(DIALOG_SECONDS, {this, &DesktopBilling::closeDialog});
}

void DesktopBilling::closeDialog() {
  if (productInDialog_.isNull() || choice_ == "hold") return;
  // The field is emptied before answering, so when both the delayed call and a driver order come
  // here, the second finds no dialog and the purchase is settled once.
  const Text id = std::exchange(productInDialog_, nullptr);
  if (choice_ == "error") return answer(BillingEvent::PURCHASE_FAILED, failure(id));
  if (choice_ == "cancel") {
    return answer(BillingEvent::PURCHASE_FAILED, {id, BillingOutcome::USER_CANCELED, "Canceled"});
  }
  pay(id, BillingPurchase::IN_APP, [this, id](bool isPaid) {
    if (!isPaid) return answer(BillingEvent::PURCHASE_FAILED, failure(id));
    // pay appends the new purchase to the list, so the last in the inventory is the one just
    // bought.
    answer(BillingEvent::PURCHASE_SUCCEEDED, {.itemId = id, .purchases = {inventory().last()}});
  });
}

void DesktopBilling::pay(const Text& productId, const Text& itemType,
                         const std::function<void(bool)>& done) {
  ask({{"method", "billingPay"}, {"productId", productId}}, [=](const Value& reply) {
    // A reply without the json text is no receipt; nothing is stored then.
    if (!reply["json"].isText()) return done(false);
    auto purchase = reply.as<Dict>();
    purchase.set("itemType", itemType);
    // The list is read after the reply has come, so changes stored during the request are kept.
    List<Value> owned = storedPurchases();
    owned.add(purchase);
    store(owned);
    done(true);
  });
}

List<BillingPurchase> DesktopBilling::inventory() {
  return fromJson<List<BillingPurchase>>(storedPurchases());
}

void DesktopBilling::loadPlayerInventory() {
  if (takeFailure("inventory")) return answer(BillingEvent::INVENTORY_FAILED, failure());
  answer(BillingEvent::INVENTORY_LOADED, {.purchases = inventory()});
}

void DesktopBilling::consumeItem(const Text& productId) {
  List<Value> owned = storedPurchases();
  const auto found = std::ranges::find(owned, Value(productId),
                                       [](const Value& purchase) { return purchase["itemId"]; });
  // The planted failure is checked first, so it is used up even when the product is not owned.
  if (takeFailure("consume") || found == owned.end()) {
    return answer(BillingEvent::CONSUME_FAILED, failure(productId));
  }
  owned.edit().erase(found);
  store(owned);
  answer(BillingEvent::CONSUME_SUCCEEDED, {.itemId = productId});
}

/// `done` gets null when the request fails.
void DesktopBilling::ask(const Dict& fields, const std::function<void(const Value&)>& done) {
  const auto answered = [done](const HttpAnswer& reply) { done(replyOf(reply)); };
  HttpRequest{.url = AppSettings->SERVICE_URL,
              .query = {{"method", fields["method"]}},
              .body = HttpBody::json(fields),
              .timeout = 10'000}
      .send({this, answered});
}

void DesktopBilling::answer(const char* type, const BillingOutcome& outcome) {
  // Even an answer known at once takes this way, so the event is not dispatched inside the game's
  // own request.
  callLater(0, {this, [this, type, outcome] { dispatch(BillingEvent(type, outcome)); }});
}

}  // namespace bg

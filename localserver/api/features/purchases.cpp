// Purchases for money: the billing service's side, the game's reports, and the page's payments.
// The products are those of `Api::products()`. No money is involved.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/random_secret.h"
#include "runtime/formats/json.h"

#include <cmath>

namespace bg::local {

namespace {

/// A receipt's signature is a random secret that only its buyer and this table know.
constexpr const char* TABLES = R"(
  CREATE TABLE IF NOT EXISTS receipts (
    receipt TEXT PRIMARY KEY, signature TEXT NOT NULL, credited_to INTEGER))";

struct Deposits {
  std::int32_t count = 0;
};
FIELDS(Deposits, count)

const Product& productOf(const Call& call, const Text& id) {
  const Product* product = call.api.products().find(id);
  if (!product) throw Declined("There is no product " + id);
  return *product;
}

/// Returns whether it was the player's first purchase.
bool deliver(const Product& product, const Account& buyer) {
  if (product.coins > 0) buyer.credit(product.coins, "purchase");
  if (product.grant) product.grant(buyer);
  auto deposits = buyer.load<Deposits>();
  ++deposits.count;
  buyer.save(deposits);
  return deposits.count == 1;
}

Value billingDetails(const Call& call) {
  auto details = List<Value>::make();
  for (const Text& id : call.get<List<Text>>("productIds")) {
    const Product* product = call.api.products().find(id);
    if (!product) continue;
    details.add(Dict{{"itemId", id},
                     {"title", id},
                     {"description", "A made-up product"},
                     {"price", "$" + jsonText(product->price)},
                     {"priceAmountMicros", std::round(product->price * 1'000'000)},
                     {"priceCurrencyCode", "USD"}});
  }
  return Dict{{"details", details}};
}

/// The receipt has blanks that printing it again would lose, as a signed text may.
Value billingPay(const Call& call) {
  const auto id = call.get<Text>("productId");
  productOf(call, id);
  const Text token = randomSecret();
  const Text signature = randomSecret();
  const Text receipt =
      R"({ "productId": )" + jsonText(id) + R"(, "purchaseToken": )" + jsonText(token) + " }";
  call.accounts.database().run("INSERT INTO receipts (receipt, signature) VALUES (?, ?)",
                               {receipt, signature});
  return Dict{
      {"itemId", id}, {"purchaseToken", token}, {"json", receipt}, {"signature", signature}};
}

/// Credits the receipt's product once, and confirms it again to that player only. A refusal names
/// the receipt as well, so that the device does not keep it for ever.
Value reportPurchase(const Call& call) {
  const auto receipt = call.get<Text>("receipt");
  Dict reply{{"success", false}, {"receipt", receipt}};
  Database& database = call.accounts.database();
  const std::vector<Dict> sold =
      database.rows("SELECT credited_to FROM receipts WHERE receipt = ? AND signature = ?",
                    {receipt, call.get<Text>("signature")});
  if (sold.empty()) return reply;
  auto buyer = fromJson<std::int32_t>(sold[0]["credited_to"]);
  if (buyer == 0) {
    const Product* product = call.api.products().find(parseJson(receipt)["productId"].as<Text>());
    if (!product) return reply;
    buyer = call.account.id();
    reply.set("is_first", deliver(*product, call.account));
    database.run("UPDATE receipts SET credited_to = ? WHERE receipt = ?", {buyer, receipt});
  }
  reply.set("success", buyer == call.account.id());
  reply.set("user_id", buyer);
  return reply;
}

Value pagePurchase(const Call& call) {
  deliver(productOf(call, call.get<Text>("productId")), call.account);
  return nullptr;
}

}  // namespace

void addPurchases(Api& api) {
  api.accounts().database().define(TABLES);
  api.add("billingDetails", billingDetails, WITHOUT_SESSION);
  api.add("billingPay", billingPay, WITHOUT_SESSION);
  api.add("reportPurchase", reportPurchase);
  api.add("pagePurchase", pagePurchase);
}

}  // namespace bg::local

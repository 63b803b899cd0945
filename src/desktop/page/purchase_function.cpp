/*
 * Lets the page buy a product: page.purchase sends the order, and the page hears purchaseComplete
 * with true unless the reply is null. When the item is "Spins" and was paid, getSlotConfig is
 * requested as well, and its spinsToBuy reaches the page by a second callback.
 */
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"
#include "store/coins/page_purchase.h"

namespace bg {

namespace {

void announceSpins(DesktopPage& page) {
  const auto announce = [&page](const Value& config) {
    page.callBack("gotSpinsPurchased", config["spinsToBuy"]);
  };
  page.request("getSlotConfig", Dict::make(), {&page, announce});
}

}  // namespace

void addPurchaseFunction(DesktopPage& page) {
  page.add(PAGE_PURCHASE, [&page](const List<Value>& arguments) {
    const bool isSpins = arguments[0]["item_id"] == Value("Spins");
    const auto complete = [&page, isSpins](const Value& reply) {
      if (isSpins && !reply.isNull()) announceSpins(page);
      page.callBack("purchaseComplete", !reply.isNull());
    };
    page.purchase("pagePurchase", {{"productId", arguments[0]["item_id"]}}, {&page, complete});
    return Value();
  });
}

}  // namespace bg

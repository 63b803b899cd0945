#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"
#include "store/coins/page_purchase.h"

namespace bg {

void addPurchaseFunction(DesktopPage& page) {
  page.add(PAGE_PURCHASE, [&page](const List<Value>& arguments) {
    const auto complete = [&page](const Value& reply) {
      page.callBack("purchaseComplete", !reply.isNull());
    };
    if (page.takeFailure(PAGE_PURCHASE)) {
      complete({});
    } else {
      page.request("pagePurchase", {{"productId", arguments[0]["item_id"]}}, {&page, complete});
    }
    return Value();
  });
}

}  // namespace bg

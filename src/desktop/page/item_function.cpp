/*
 * Registers the page function that buys an item and tells the app the outcome.
 */
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"

namespace bg {

void addItemFunction(DesktopPage& page) {
  page.add("qdr.backgammon.store.purchaseItemFb", [&page](const List<Value>& arguments) {
    const auto complete = [&page](const Value& reply) {
      // A null reply from a failed request also counts as not bought.
      if (reply["success"] == Value(true)) return page.callBack("updateVirtualItems");
      page.callBack("purchaseComplete", false);
    };
    page.purchase("purchaseItemFb", {{"itemId", arguments[0]}}, {&page, complete});
    return Value();
  });
}

}  // namespace bg

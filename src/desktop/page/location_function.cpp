/*
 * Registers the page function that buys a location; the app hears of a success only.
 */
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"

namespace bg {

void addLocationFunction(DesktopPage& page) {
  page.add("qdr.backgammon.purchaseLevel", [&page](const List<Value>& arguments) {
    // The id is copied, as the reply may come after this call has returned.
    const auto complete = [&page, id = arguments[0]](const Value& reply) {
      if (reply["success"] == Value(true)) page.callBack("gotLevelUnlockPurchased", id);
    };
    page.purchase("purchaseLevel", {{"location", arguments[0]}}, {&page, complete});
    return Value();
  });
}

}  // namespace bg

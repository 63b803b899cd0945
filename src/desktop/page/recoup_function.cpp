/*
 * Gives the page a function that sends a match id as a recoup order and answers with
 * purchaseComplete, true unless the reply is null.
 */
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"

namespace bg {

void addRecoupFunction(DesktopPage& page) {
  page.add("qdr.backgammon.store.recoup", [&page](const List<Value>& arguments) {
    const auto complete = [&page](const Value& reply) {
      page.callBack("purchaseComplete", !reply.isNull());
    };
    page.purchase("recoup", {{"matchId", arguments[0]}}, {&page, complete});
    return Value();
  });
}

}  // namespace bg

#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"
#include "runtime/tween/delayed_call.h"

#include <memory>

namespace bg {

namespace {

/// The stand-in has no like form; it only takes as long as a player would.
constexpr double LIKE_FORM_SECONDS = 1.5;

/// The subscription is "none", "trial" or "active". The page learns it at the sign-in and from the
/// reply to each change.
void addSubscriptionFunctions(DesktopPage& page) {
  const std::string prefix = "qdr.bg.user.subscriptions.";
  const auto changed = std::make_shared<Value>();
  const auto is = [&page, changed](const char* state) {
    return (changed->isNull() ? page.parameter("subscription") : *changed) == Value(state);
  };
  page.add(prefix + "isFbSubscriptionActive",
           [is](const List<Value>&) { return Value(is("trial") || is("active")); });
  page.add(prefix + "isTrial", [is](const List<Value>&) { return Value(is("trial")); });

  const auto remember = [changed](const Value& reply) {
    if (!reply.isNull()) *changed = reply["subscription"];
  };
  for (const char* method : {"createPremium", "cancelPremium"}) {
    page.add(prefix + method, [&page, method, remember](const List<Value>&) {
      page.request(method, {}, {&page, remember});
      return Value();
    });
  }
}

}  // namespace

void addPromotionFunctions(DesktopPage& page) {
  addSubscriptionFunctions(page);
  page.add("qdr.backgammon.ui.forms.likePopup.show", [&page](const List<Value>&) {
    if (page.isFailing()) return Value();
    callLater(LIKE_FORM_SECONDS, {&page, [&page] { page.callBack("closeLikeMessage"); }});
    return Value();
  });
  page.add("qdr.backgammon.store.purchaseDoubleRegistartion", [&page](const List<Value>&) {
    return page.call("qdr.bg.user.facebook.purchase",
                     valuesOf(Dict{{"item_id", "double_registration"}}));
  });
  page.add("qdr.backgammon.store.getConfig",
           [&page](const List<Value>&) { return page.parameter("store"); });
  page.add("qdr.backgammon.tryToShowTutorial", [](const List<Value>&) { return Value(); });
}

}  // namespace bg

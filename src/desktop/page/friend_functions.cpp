#include "config/static_config.h"
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

/// A batch with an item is one of gifts; any other invites to the game. A failure confirms nobody.
void sendBatch(DesktopPage& page, const Value& batch) {
  auto ids = List<Value>::make();
  auto names = List<Value>::make();
  for (const Value& entry : fromJson<List<Value>>(batch["to"])) {
    ids.add(entry["fbid"]);
    names.add(entry["name"]);
  }
  const auto confirm = [&page, names](const Value& reply) {
    page.callBack("friendsReceivedMessage", reply.isNull() ? List<Value>::make() : names);
  };
  const bool isGift = !fromJson<Text>(batch["itemId"]).empty();
  page.request(isGift ? "sendGiftToUsers" : "sendAppRequests",
               {{"thirdPartyIds", ids}, {"itemId", batch["itemId"]}}, {&page, confirm});
}

void sendGift(DesktopPage& page, const Value& socialId) {
  page.request("sendGiftToUsers", {{"thirdPartyIds", List<Value>{socialId}},
                                   {"itemId", StaticConfig->config->curGiftId()}});
}

}  // namespace

void addFriendFunctions(DesktopPage& page) {
  const auto add = [&page](const char* name,
                           const std::function<void(const List<Value>&)>& action) {
    page.add(name, [action](const List<Value>& arguments) {
      action(arguments);
      return Value();
    });
  };
  add("qdr.bg.user.facebook.sendInviteNotifications",
      [&page](const auto& arguments) { sendBatch(page, arguments[0]); });
  add("qdr.facebook.sendGift", [&page](const auto& arguments) { sendGift(page, arguments[0]); });
  add("qdr.backgammon.gifts.sendGiftBack",
      [&page](const auto& arguments) { sendGift(page, arguments[1]); });
  add("qdr.facebook.invite", [&page](const List<Value>& arguments) {
    page.request("sendAppRequests", {{"thirdPartyIds", List<Value>{arguments[0]}}});
  });
  // The request to play shows on the social network; the invitation itself goes through the API.
  add("qdr.facebook.appRequests", [](const auto&) {});
}

}  // namespace bg

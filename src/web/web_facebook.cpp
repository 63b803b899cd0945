/*
 * Reaches the social network by two routes. Shares and invitations call named page functions and
 * wait for no answer; reads go through `get`, which adds the token, sends the request and passes a
 * good reply to a reader that settles the caller's promise. Longer reads chain requests: friends
 * of two kinds, or users in batches, are gathered in one list before a single response. The
 * permission request answers by an event, through a callback from the page.
 */
#include "web/web_facebook.h"

#include "app/debug/test_unit.h"
#include "app/edition/globals.h"
#include "app/loaders/http_status.h"
#include "app/services/java_script.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/network/http.h"
#include "runtime/network/url.h"

#include <algorithm>

namespace bg {

// The state of one `getUsersInfo` call, handed on from batch to batch: where to go on, what was
// found so far and whom to answer.
struct WebFacebook::UsersQuery {
  List<Text> ids;
  std::size_t next = 0;  // the first id that was not asked for yet
  Text pictureSize;
  List<Friend> found = List<Friend>::make();
  Ref<Promise> promise;
};

namespace {

constexpr const char* GOT_FRIENDS_PERMISSIONS = "gotFriendsPermissions";
// This query and the next end with "&", because `get` puts the token directly after them.
constexpr const char* INVITABLE_FRIENDS = "me/invitable_friends/?limit=1000&fields=name,picture&";
constexpr const char* FRIENDS = "me/friends?limit=1000&fields=name,picture&";

const PerWorld<Logger> webFacebookLog{"WebFacebook", 100};

// The picture's address lies deeper than the other fields, in picture.data.url. `installedApp` is
// not read from the entry: the caller sets it, and it stays false for users looked up by id.
Friend friendOf(const Value& entry, bool installedApp = false) {
  return {fromJson<Text>(entry["id"]), fromJson<Text>(entry["name"]),
          fromJson<Text>(entry["picture"]["data"]["url"]), installedApp};
}

// The list comes by value, yet the caller sees the additions: the copies share one set of
// elements.
void addFriends(List<Friend> friends, const Value& reply, bool installedApp) {
  for (const Value& entry : fromJson<List<Value>>(reply["data"])) {
    friends.edit().push_back(friendOf(entry, installedApp));
  }
}

void respond(const Ref<Promise>& promise, const Value& data) {
  promise->success(SocialEvent(SocialEvent::RESPONSE, data));
}

/// Null when the request failed, or the body is no JSON.
Value replyOf(const HttpAnswer& answer) {
  if (!answer.failure.isNull() || HttpStatus::isFail(answer.status)) return {};
  try {
    return parseJson(answer.text());
  } catch (const Error&) {
    return {};
  }
}

}  // namespace

Ref<WebFacebook> WebFacebook::getInstance() {
  static const PerWorld<WebFacebook> instance;
  return &*instance;
}

// Reports success at once; no login is made through this adapter.
void WebFacebook::login() {
  dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
}

void WebFacebook::logout() {
  webFacebookLog->info("logout");
}

Text WebFacebook::getAccessToken() {
  // Asks the page once and keeps the token. An empty answer does not count, so the next call asks
  // again.
  if (accessToken_.empty()) accessToken_ = fromJson<Text>(JavaScript::call(tokenFunction()));
  return accessToken_;
}

void WebFacebook::shareLevelUp(std::int32_t xpLevel) {
  JavaScript::call("qdr.feeds.levelUp", xpLevel);
}

void WebFacebook::shareUnlockLocation(std::int32_t locationId) {
  JavaScript::call("qdr.feeds.unlockLocation", locationId);
}

void WebFacebook::shareWin(std::int32_t locationId, const Text& winType) {
  JavaScript::call("qdr.feeds.postUserWon", locationId, fromJson<std::int32_t>(winType));
}

void WebFacebook::shareWinFriend(std::int32_t locationId, std::int32_t opponentId) {
  JavaScript::call("qdr.feeds.postOnFriendWall", locationId, opponentId);
}

void WebFacebook::sharePlayedIn(std::int32_t locationId) {
  JavaScript::call("qdr.facebook.events.publishPlayedIn", locationId);
}

void WebFacebook::shareTournamentWin(const Value& story) {
  JavaScript::call("qdr.feeds.tournamentWin", story);
}

void WebFacebook::shareGameScore(std::int32_t, const List<std::int32_t>&) {
  JavaScript::call("qdr.feeds.score");
}

void WebFacebook::shareSlotsWin() {
  JavaScript::call("qdr.facebook.events.publishSlotsWin");
}

void WebFacebook::shareSlotsBigWin() {
  JavaScript::call("qdr.facebook.events.publishBigWin");
}

void WebFacebook::shareSlotsFreeSpins() {
  JavaScript::call("qdr.facebook.events.publishSlotsFreeSpins");
}

void WebFacebook::shareNewTournamentAccept(std::int32_t locationId) {
  JavaScript::call("qdr.facebook.events.publishTournamentAccept", locationId);
}

void WebFacebook::shareNewTournamentWin(std::int32_t, std::int32_t locationId) {
  JavaScript::call("qdr.facebook.events.publishTournamentWin", locationId);
}

void WebFacebook::invite(const Text& socialId) {
  JavaScript::call("qdr.facebook.invite", socialId);
}

void WebFacebook::sendGift(const Text& socialId) {
  JavaScript::call("qdr.facebook.sendGift", socialId);
}

void WebFacebook::sendMultipleGifts(const Text& messageType) {
  webFacebookLog->info("sendMultipleGifts ", messageType);
}

void WebFacebook::sentGiftToFriend(const Text& giftId, const Text& socialId, const Text& itemId) {
  JavaScript::call("qdr.backgammon.gifts.sendGiftBack", giftId, socialId, itemId);
}

void WebFacebook::inviteToPlay(const Text& socialId, const Text& message, const Text& matchString,
                               const Text& requestId, bool) {
  const Dict data{{"type", "VsInviteBackgammon"},
                  {"matchString", matchString},
                  {"sender", StaticConfig->config->user_info.fb_id},
                  {"requestId", requestId},
                  {"v", "2"}};
  JavaScript::call("qdr.facebook.appRequests",
                   Dict{{"to", socialId}, {"message", message}, {"data", data}});
}

// Gathers up to two lists, those without the app first and the players after them, since the
// second request starts in the reader of the first. With both flags false the promise gets an
// empty list and no request is sent.
void WebFacebook::getFriends(bool withApp, bool withNoApp, const Ref<Promise>& promise) {
  const auto friends = List<Friend>::make();
  // Captures by value, because it may run in a reader after `getFriends` has returned.
  const auto addPlayers = [=, this] {
    if (!withApp) return respond(promise, friends);
    get(FRIENDS, promise, [=](const Value& reply) {
      addFriends(friends, reply, true);
      respond(promise, friends);
    });
  };
  if (!withNoApp) return addPlayers();
  get(INVITABLE_FRIENDS, promise, [=](const Value& reply) {
    addFriends(friends, reply, false);
    addPlayers();
  });
}

void WebFacebook::getRightsToFriendsPresence(const Ref<Promise>& promise) {
  get("me/permissions?", promise, [=](const Value& reply) { respond(promise, reply["data"]); });
}

void WebFacebook::getUsersInfo(const List<Text>& socialIds, std::int32_t width, std::int32_t height,
                               const Ref<Promise>& promise) {
  const Text size = "width=" + std::to_string(width) + "&height=" + std::to_string(height);
  getUsersBatch({.ids = socialIds, .pictureSize = size, .promise = promise});
}

// Asks for one batch and calls itself from the reader until no id is left, so the requests run one
// after another. For 120 ids the batches end at 50, 100 and 120, and the promise is answered after
// the third.
void WebFacebook::getUsersBatch(UsersQuery query) {
  const std::size_t end = std::min(query.next + FB_IDS_REQUEST_LIMIT, query.ids.size());
  std::string ids;
  for (; query.next < end; ++query.next) {
    // Each id is encoded on its own; the commas between them stay as they are.
    ids += (ids.empty() ? "" : ",") + encodeUrlPart(query.ids[query.next]);
  }
  // `next` already stands past this batch, and the reader below copies the query in that state, so
  // the following batch starts there.
  const Text path = "?ids=" + ids + "&fields=name,picture&" + query.pictureSize + "&";
  get(path, query.promise, [this, query](const Value& reply) mutable {
    // The reply is a dictionary keyed by id, so the results come in its order, which need not be
    // that of `ids`.
    for (const auto& [id, entry] : reply.as<Dict>()) query.found.edit().push_back(friendOf(entry));
    if (query.next < query.ids.size()) return getUsersBatch(query);
    respond(query.promise, query.found);
  });
}

void WebFacebook::getUserCurrency(const Ref<Promise>& promise) {
  get("me?fields=currency&", promise,
      [=](const Value& reply) { respond(promise, reply["currency"]); });
}

void WebFacebook::requestFriendsPresencePermission() {
  // Set before the page is called, so that an answer given during the call is not missed.
  JavaScript::addCallback(GOT_FRIENDS_PERMISSIONS, {this, &WebFacebook::gotFriendsPermissions});
  JavaScript::call("qdr.facebook.requestFriendsPerms");
}

void WebFacebook::gotFriendsPermissions(const Value& granted) {
  JavaScript::removeCallback(GOT_FRIENDS_PERMISSIONS);
  dispatch(SocialEvent(fromJson<bool>(granted) ? SocialEvent::PERMISSION_SUCCESS
                                               : SocialEvent::PERMISSION_FAILED));
}

/// The query ends with "?" or "&"; the token is appended to it, so the log gets the path only.
void WebFacebook::get(const Text& pathAndQuery, const Ref<Promise>& promise, Reader read) {
  const std::string path = Globals->FB_GRAPH_API_URL + "/" + SessionGlobals::FB_GRAPH_API_VERSION +
                           (TestUnit::isActive(TestUnitsEnum::FAIL_GRAPH_API) ? "/xxx" : "/");
  webFacebookLog->info("GET ", path + pathAndQuery.substr(0, pathAndQuery.find('?')));
  // There are three ends: a reply that is no dictionary fails the promise, an error field reloads
  // the app without settling the promise, and any other reply goes to the reader.
  const auto answered = [promise, read = std::move(read)](const HttpAnswer& answer) {
    const Value reply = replyOf(answer);
    if (!reply.isDict()) return promise->error(SocialEvent(SocialEvent::RESPONSE_FAILED));
    if (reply.as<Dict>().has(ERROR_FIELD)) return Shell::instance()->reloadApp();
    read(reply);
  };
  HttpRequest{path + pathAndQuery + "access_token=" + encodeUrlPart(getAccessToken())}.send(
      {this, answered});
}

}  // namespace bg

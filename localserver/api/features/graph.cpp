// The social network's Graph API, as far as the web edition reads it. Its faults are ordered under
// the name "graph".

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/local_server.h"
#include "localserver/social/contacts.h"

#include <sstream>

namespace bg::local {

namespace {

// replyTo cuts this prefix off, so the paths it compares have no leading slash:
// "/graph/v2.2/me/friends" becomes "me/friends".
constexpr std::string_view GRAPH_PATH = "/graph/v2.2/";

Dict entryOf(const Profile& profile, const GameConfig& config) {
  return {{"id", std::to_string(profile.id)},
          {"name", profile.name},
          {"picture", Dict{{"data", Dict{{"url", config.url(profile.picture)}}}}}};
}

// One list of contacts serves two paths: those with the game are the friends, the rest are the
// ones who can still be invited.
Dict friendsOf(Accounts& accounts, const Account& account, bool withGame) {
  auto entries = List<Value>::make();
  for (const Contact& contact : contactsOf(accounts, account)) {
    if (contact.hasGame != withGame) continue;
    entries.edit().push_back(entryOf(contact.profile, accounts.config()));
  }
  return {{"data", entries}};
}

// The reply is keyed by the ids as they were asked for. An id that matches nobody is left out, so
// "101,x" gives one entry if only 101 is found.
Dict usersOf(Accounts& accounts, const Text& ids) {
  Dict users = Dict::make();
  std::istringstream list(ids);
  for (std::string id; std::getline(list, id, ',');) {
    if (const auto profile = findBySocialId(accounts, id)) {
      users.set(id, entryOf(*profile, accounts.config()));
    }
  }
  return users;
}

// The token is checked before the path, so without a valid one even an unknown path gets the token
// error.
ApiFaults::Reply replyTo(Accounts& accounts, const HttpExchange& exchange) {
  const auto json = [](const Dict& reply) { return ApiFaults::Reply{HttpBody::json(reply)}; };
  const auto token = fromJson<Text>(exchange.query()["access_token"]);
  const std::optional<Account> account = accounts.findByIdentity("social:" + token);
  if (!account) return json({{"error", Dict{{"message", "Invalid access token"}}}});

  const std::string path = exchange.path().substr(GRAPH_PATH.size());
  if (path.empty()) return json(usersOf(accounts, fromJson<Text>(exchange.query()["ids"])));
  if (path == "me")
    return json({{"currency", Dict{{"user_currency", "USD"}, {"usd_exchange_inverse", 1}}}});
  if (path == "me/friends") return json(friendsOf(accounts, *account, true));
  // Paths are compared whole, and this one ends in a slash: without it the request would fall
  // through to the 404.
  if (path == "me/invitable_friends/") return json(friendsOf(accounts, *account, false));
  if (path == "me/permissions") {
    // The status comes from the FriendList that the "friends" order saves.
    const char* status = account->load<FriendList>().permitted ? "granted" : "declined";
    return json({{"data", List<Value>{Dict{{"permission", "user_friends"}, {"status", status}}}}});
  }
  return {HttpBody::text("No such path"), 404};
}

}  // namespace

void addGraph(Api& api) {
  // The handler keeps a reference to the Api, which must therefore outlive the registration.
  const auto serve = [&api](const Ref<HttpExchange>& exchange) {
    api.faults().answer("graph", exchange, [&] { return replyTo(api.accounts(), *exchange); });
  };
  api.http().add(GRAPH_PATH, {&api, serve});
  // Both settings default to true, so the order without parameters turns made-up friends and the
  // permission on again.
  api.addOrder("friends", [](const Call& call) {
    call.account.save(
        FriendList{call.get<bool>("madeUp", true), call.get<bool>("permitted", true)});
  });
}

}  // namespace bg::local

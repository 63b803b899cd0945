// Signing in, and the end of sessions.

#include "localserver/accounts/last_device.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/api/features/promotions.h"
#include "localserver/messenger/messenger.h"
#include "localserver/social/contacts.h"

namespace bg::local {

namespace {

/// The newest version of the app that a player is told of; by default the one that signs in.
struct OfferedVersion {
  Text version;
};
FIELDS(OfferedVersion, version)

Text secretIn(const Call& call, const char* field) {
  const auto secret = call.get<Text>(field, "");
  if (secret.empty()) throw Declined("The login has no " + std::string(field));
  return secret;
}

Value signIn(const Call& call, const Text& identity, const char* title) {
  Dict reply = call.api.signIn(identity, [title](const Account& account) {
    account.setName(title + std::to_string(account.id()));
  });
  const Account account = call.accounts.get(reply["user_id"].as<std::int32_t>());
  account.save(LastDevice{call.get<Text>("device", ""), call.get<Text>("deviceId", "")});
  const Text offered = account.load<OfferedVersion>().version;
  reply.set("version", offered.empty() ? call.get<Text>("version", "0") : offered);
  return reply;
}

Value signInSocially(const Call& call, const Text& identity) {
  const Value reply = signIn(call, identity, "Player ");
  joinContacts(call.accounts.get(reply["user_id"].as<std::int32_t>()));
  return reply;
}

Value mobileLogin(const Call& call) {
  return signIn(call, "device:" + secretIn(call, "deviceId"), "Guest ");
}

/// Signs a player in. The page of the web edition calls it too, to open the session.
Value fbLogin(const Call& call) {
  const Value reply = signInSocially(call, "social:" + secretIn(call, "accessToken"));
  addPageSettings(call.accounts.get(reply["user_id"].as<std::int32_t>()), reply.as<Dict>());
  return reply;
}

Value mvLogin(const Call& call) {
  const Text identity = Messenger::identityOf(secretIn(call, "token"));
  if (!call.accounts.findByIdentity(identity)) throw Declined("The messenger has no such token");
  return signInSocially(call, identity);
}

/// This server sends no pushes, so it checks the fields and keeps nothing.
Value setPwToken(const Call& call) {
  demand(call.has("pushToken") && call.has("deviceId"), "A push token comes with its device");
  return {};
}

}  // namespace

void addLogins(Api& api) {
  api.add("mobileLogin", mobileLogin, WITHOUT_SESSION);
  api.add("fbLogin", fbLogin, WITHOUT_SESSION);
  api.add("mvLogin", mvLogin, WITHOUT_SESSION);
  api.add("setPwToken", setPwToken, REPLY_NOT_READ);

  api.addOrder("expire", [](const Call& call) { call.accounts.endSessions(call.account); });
  api.addOrder("version", [](const Call& call) {
    call.account.save(OfferedVersion{call.get<Text>("newest", "")});
  });
}

}  // namespace bg::local

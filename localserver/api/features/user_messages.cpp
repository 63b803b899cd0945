// What the client must act on once: a level reached, a location unlocked, a bonus.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"

namespace bg::local {

namespace {

bool isAboutXp(const Value& message) {
  return message["category"] == "XPMessage";
}

/// Messages outlast a restart of the server; the update that announced them does not.
void announceWaiting(const Account& account) {
  if (!account.messages(isAboutXp).empty()) account.push("upd_xp");
}

/// The client does not confirm these, so they are handed out once.
Value getXpMessages(const Call& call) {
  return Dict{{"messages", call.account.takeMessages(isAboutXp)}};
}

Value readBonusMessage(const Call& call) {
  const auto categories = call.get<List<Value>>("types");
  const auto isWanted = [&](const Value& message) {
    return categories.contains(message["category"]) &&
           message["matchString"] == call.fields["matchString"];
  };
  return Dict{{"messages", call.account.messages(isWanted)}};
}

Value deleteBonusMessage(const Call& call) {
  const auto id = call.get<Text>("id");
  call.account.takeMessages([&](const Value& message) {
    return id == message["category"].as<Text>() + "_" + message["type"].as<Text>() &&
           message["matchString"] == call.fields["matchString"];
  });
  return nullptr;
}

}  // namespace

void addUserMessages(Api& api) {
  api.add("getXpMessages", getXpMessages);
  api.add("readBonusMessage", readBonusMessage);
  api.add("deleteBonusMessage", deleteBonusMessage, REPLY_NOT_READ);
  api.onSignIn(announceWaiting);
}

}  // namespace bg::local

// The player's profile, coins and experience, and what the app reports of the player.

#include "app/edition/globals.h"
#include "framework/texts.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/api/features/promotions.h"
#include "localserver/to_json.h"
#include "runtime/formats/json.h"

#include <algorithm>

namespace bg::local {

namespace {

/// A roll of doubles captures four pieces at most.
constexpr std::int32_t LARGEST_ACTION_COUNT = 4;

// Where the player came from, as the app reports it; affid is empty if the request has none.
struct Source {
  Text source;
  Text affid;
};
FIELDS(Source, source, affid)

Profile profileIn(const Call& call, const char* field) {
  const auto profile = call.accounts.findProfile(call.get<std::int32_t>(field));
  // An unknown id ends the call here, so getCoins and getUserDetails can use the profile without a
  // check.
  if (!profile) throw Declined("There is no such player");
  return *profile;
}

/// Tells the player's coins, or an opponent's before a rematch.
Value getCoins(const Call& call) {
  const Profile profile = profileIn(call, "userId");
  const auto account = call.accounts.find(profile.id);
  // A profile can exist without an account. Its coins are then told as the wallet, and the other
  // fields of Coins keep their defaults.
  return account ? account->coins() : Coins{.wallet = profile.coins};
}

/// The key, the values of the other fields in the order of their names, and the guid.
Text actionSignatureText(const Dict& fields) {
  // The map puts the fields in the order of their names, which both sides need to arrive at the
  // same text. The signature can't be part of what it signs, and the guid is taken out to go last.
  // With count=2, actionId=4 and guid=g, the text is the key followed by 4, 2 and g.
  std::map<std::string, Value> sorted(fields.begin(), fields.end());
  sorted.erase("actionKey");
  sorted.erase("guid");
  std::string text = Globals->STATIC_KEY;
  for (const auto& [name, value] : sorted) text += StaticFunctions::textOf(value);
  return text + fields["guid"].as<Text>();
}

Value xpAction(const Call& call) {
  // The signature covers the fields read below, so it is checked before any experience is given.
  call.checkSignature("actionKey", actionSignatureText(call.fields));
  const auto count = call.get<std::int32_t>("count");
  demand(count >= 1 && count <= LARGEST_ACTION_COUNT, "An action counts one to four times");
  const auto rules = call.config["xp_rules"].as<List<Value>>();
  const Value id = call.get<std::int32_t>("actionId");
  const auto rule = std::ranges::find_if(rules, [&](const Value& it) { return it["id"] == id; });
  demand(rule != rules.end(), "An action has a rule");
  const auto xp = (*rule)["xp"].as<std::int32_t>();
  // Premium adds half, rounded up for a single action before the count multiplies it: 5 points
  // become 8, and two such actions give 16, not 15.
  const std::int32_t premiumXp = isPremium(call.account) ? (xp + 1) / 2 : 0;
  call.account.addXp((xp + premiumXp) * count);
  return nullptr;
}

Value getUserDetails(const Call& call) {
  const Profile profile = profileIn(call, "user_id");
  const auto account = call.accounts.find(profile.id);
  // The prizes come from the configuration made for that player, not the caller's, because the
  // counts are filled in for each account. Without an account the list is empty.
  const Value prizes =
      account ? call.api.configOf(*account)["user_info"]["ld_prizes"] : List<Value>::make();
  return Dict{{"user_id", profile.id}, {"ld_prizes", prizes}};
}

Value setUserSource(const Call& call) {
  call.account.save(Source{call.get<Text>("source"), call.get<Text>("affid", "")});
  return nullptr;
}

Value bgEvent(const Call& call) {
  // The event is checked for its name and then dropped.
  demand(call.has("evt"), "An event has a name");
  return nullptr;
}

void addPlayer(const GameConfig& shared, const Account& account, Dict config) {
  // The writes below reach the caller's configuration although it is passed by value, since copies
  // of a Dict share their contents.
  const Profile profile = account.profile();
  Dict params = profile.params(shared);
  params.set("is_new", profile.wins + profile.losses == 0);
  params.set("is_suspected", false);
  auto user = config["user_info"].as<Dict>();
  user.set("params", params);
  user.set("fb_id", std::to_string(profile.id));
  config["extra_args"].as<Dict>().set("user_id", profile.id);
  config.set("xp_info", toJson(account.experience()));
}

/// account?level=5&xp=20&coins=100&wins=3&losses=1&name=Ann; "xp" is added, as if it were earned.
void setAccount(const Call& call) {
  const Account& account = call.account;
  // Taken before any change, as the match counts at the end are worked out against it.
  const Profile before = account.profile();
  if (call.has("name")) account.setName(call.get<Text>("name"));
  // The level is set before experience is added, so in level=5&xp=20 the 20 points count on top of
  // level 5.
  if (call.has("level")) account.setLevel(call.get<std::int32_t>("level"));
  if (call.has("xp")) {
    account.addXp(call.get<std::int32_t>("xp"));
    account.push("upd_xp");
  }
  if (call.has("coins")) {
    const std::int32_t coins = std::max(call.get<std::int32_t>("coins"), 0);
    // The order names the wanted balance, but settle takes a difference: from a wallet of 250,
    // coins=100 books -150. A negative wish counts as 0.
    account.settle(nullptr, coins - account.coins().wallet, "order");
  }
  // Also a difference: wins=3 for a player with 1 win adds 2. A field left out falls back to the
  // old count and adds 0.
  account.countMatches(call.get("wins", before.wins) - before.wins,
                       call.get("losses", before.losses) - before.losses);
}

}  // namespace

void addPlayer(Api& api) {
  api.add("getCoins", getCoins);
  api.add("getXp", [](const Call& call) -> Value { return call.account.experience(); });
  api.add("xpAction", xpAction);
  api.add("getUserDetails", getUserDetails);
  api.add("setUserSource", setUserSource);
  api.add("bgEvent", bgEvent);
  api.add("getUserUmt", [](const Call& call) {
    return Dict{{"url", call.config.url("/support?player=" + std::to_string(call.account.id()))}};
  });
  // The poll: its reply is there to carry the pushed updates.
  api.add("getEventMessages", [](const Call&) { return nullptr; });

  // The shared configuration is held by reference, so the accounts have to outlive this callback.
  api.addToConfig([&shared = api.accounts().config()](const Account& account, const Dict& config) {
    addPlayer(shared, account, config);
  });
  api.addOrder("account", setAccount);
  // This switch is a global and is not stored with the caller's account.
  api.addOrder("players", [](const Call& call) { *hasExtremePlayers = call.get<bool>("extreme"); });
  api.addOrder("push", [](const Call& call) {
    // The value is parsed as JSON, so a plain text needs its quotes; without a value, true is
    // pushed.
    call.account.push(call.get<Text>("key"), parseJson(call.get<Text>("value", "true")));
  });
}

}  // namespace bg::local

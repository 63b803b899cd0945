// What the lobby offers: the rating, coin packs, the premium subscription and announcements.

#include "localserver/api/features/promotions.h"

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/api/lobby_popups.h"
#include "runtime/formats/json.h"

namespace bg::local {

namespace {

/// Neither the rating nor the coin packs come up before so many matches in one session.
constexpr std::int32_t MATCHES_BEFORE_ASKING = 3;
// The limit itself is not few: 999 coins count as poor, 1000 do not.
constexpr std::int32_t FEW_COINS = 1000;

// One saved record for the rating, the premium state and the announcement. Functions that change
// it load it whole, alter their fields and save it whole, so no other save of it may fall between
// the two steps. The two rating flags and hadTrial are set here but never cleared, and they
// outlast a sign-in.
struct Promotions {
  std::int32_t matchesAtSignIn = 0;
  bool wasAskedToRate = false;
  bool hasRated = false;
  Text subscription = "none";  ///< "trial" or "active"
  bool hadTrial = false;
  Text announcement;  ///< as JSON; it replaces the configuration's
};
FIELDS(Promotions, matchesAtSignIn, wasAskedToRate, hasRated, subscription, hadTrial, announcement)

std::int32_t matchesOf(const Account& account) {
  const Profile profile = account.profile();
  return profile.wins + profile.losses;
}

void signedIn(const Account& account) {
  auto state = account.load<Promotions>();
  // Moves the starting point for counting the session's matches and leaves the other fields as
  // they were.
  state.matchesAtSignIn = matchesOf(account);
  account.save(state);
}

bool isDue(const Account& account, const char* popup, bool isGoodMoment) {
  // With 12 matches at sign-in and 15 now, 3 were played, which is just enough. A popup that was
  // ordered needs neither the matches nor the good moment.
  const std::int32_t played = matchesOf(account) - account.load<Promotions>().matchesAtSignIn;
  return isPopupOrdered(account, popup) ||
         (showsPopup(account, popup) && isGoodMoment && played >= MATCHES_BEFORE_ASKING);
}

Value showRatePopup(const Call& call) {
  auto state = call.account.load<Promotions>();
  // Once the player has rated, even an ordered popup stays away. Otherwise it comes up by itself
  // one time, as wasAskedToRate then stays set.
  const bool show = !state.hasRated && isDue(call.account, "rate", !state.wasAskedToRate);
  state.wasAskedToRate = state.wasAskedToRate || show;
  call.account.save(state);
  return Dict{{"show", show}};
}

Value rateApp(const Call& call) {
  const auto stars = call.get<std::int32_t>("stars");
  demand(stars >= 0 && stars <= 5, "A rating has up to five stars");
  const Value& offer = call.config["promotion"]["rate_popup"];
  auto state = call.account.load<Promotions>();
  // The bonus depends on the first rating alone. If the minimum were 4, a first rating of 3 would
  // pay nothing, and a later 5 would not either, because hasRated is set below in both cases.
  if (!state.hasRated && stars >= offer["bonus_min_stars"].as<std::int32_t>()) {
    call.account.credit(offer["amount"].as<std::int32_t>(), "rating");
  }
  state.hasRated = true;
  call.account.save(state);
  return nullptr;
}

Value toShowDeserveStore(const Call& call) {
  const bool isPoor = call.account.coins().spendable() < FEW_COINS;
  return Dict{{"show", isDue(call.account, "deserve", isPoor)}};
}

Value tryForceFreeGiftsPromotion(const Call& call) {
  // Unlike the popups that go through isDue, this one waits for no matches.
  return Dict{{"show", showsPopup(call.account, "freeGifts")}};
}

Value subscribe(const Account& account, const Text& subscription) {
  auto state = account.load<Promotions>();
  state.subscription = subscription;
  // Set for any state, even when a subscription is cancelled, so the next createPremium gives
  // "active" rather than a second trial.
  state.hadTrial = true;
  account.save(state);
  account.push("upd_subscriptions");
  return Dict{{"subscription", subscription}};
}

/// A player's first subscription begins as a trial. Who has one keeps it.
Value createPremium(const Call& call) {
  const auto state = call.account.load<Promotions>();
  // The state stays as it is, but the player still gets the update and the reply. For the others,
  // the first call gives "trial"; after a cancellation, the next gives "active".
  if (isPremium(call.account)) return subscribe(call.account, state.subscription);
  return subscribe(call.account, state.hadTrial ? "active" : "trial");
}

Value getSubscriptions(const Call& call) {
  auto all = List<Value>::make();
  if (isPremium(call.account)) {
    // A trial is reported as active too. Without a subscription the list is empty.
    all.add(Dict{{"fbSubscriptionStatus", "active"}, {"status", "active"}});
  }
  return all;
}

/// announcement?type=get-it-now&id=3&picture=dice&url=...&closable=false
void setAnnouncement(const Call& call) {
  const Dict control{{"type", call.get<Text>("type", "")},
                     {"objectId", call.get<std::int32_t>("id", 0)}};
  const Text picture = call.get<Text>("picture", "old_harbour");
  auto state = call.account.load<Promotions>();
  // The controls are JSON text inside JSON text, so whoever reads the announcement has to parse
  // them a second time.
  state.announcement = jsonText(Dict{{"bg", call.config.url("/client/popups/" + picture + ".png")},
                                     {"url", call.get<Text>("url", "")},
                                     {"closable", call.get<bool>("closable", true)},
                                     {"controls", jsonText(List<Value>{Value(control)})}});
  call.account.save(state);
}

void addPlayersPromotions(const Account& account, const Dict& config) {
  const auto state = account.load<Promotions>();
  config["promotion"]["rate_popup"].as<Dict>().set("rated", state.hasRated);
  config["ftrs"]["fbpremium"].as<Dict>().set("e", isPremium(account));
  // Without an order the configuration keeps its own announcements; with one, the list is replaced
  // by that single entry, not extended. The spelling of the keys has to match the configuration.
  if (state.announcement.empty()) return;
  config["popups"]["announcments"].as<Dict>().set("announcments",
                                                  List<Value>{parseJson(state.announcement)});
}

void addOffers(Api& api) {
  const GameConfig& config = api.accounts().config();
  const auto add = [&](const Text& id, const Value& offer) {
    // An offer needs "price" and "amount". The first one gets a fixed id, the packs are filed
    // under their own names.
    api.products().add(id, {.price = fromJson<double>(offer["price"]),
                            .coins = offer["amount"].as<std::int32_t>()});
  };
  add("double_registration", config["user_info"]["wb"]);
  for (const Value& pack : config["deserve"].as<List<Value>>()) add(pack["name"].as<Text>(), pack);
}

}  // namespace

bool isPremium(const Account& account) {
  // Any state but "none" counts, so a trial brings the same benefits, such as the extra experience
  // in xpAction.
  return account.load<Promotions>().subscription != "none";
}

void addPageSettings(const Account& account, Dict reply) {
  // fbLogin returns the reply it passed in, so these settings reach the page through the contents
  // that copies of a Dict share.
  reply.set("subscription", account.load<Promotions>().subscription);
  reply.set("store",
            Dict{{"autoOpen", showsPopup(account, "itemsStore")}, {"autoOpenCategory", "Cups"}});
}

void addPromotions(Api& api) {
  api.add("showRatePopup", showRatePopup);
  api.add("rateApp", rateApp);
  api.add("toShowDeserveStore", toShowDeserveStore);
  api.add("tryForceFreeGiftsPromotion", tryForceFreeGiftsPromotion);
  api.add("getSubscriptions", getSubscriptions);
  api.add("createPremium", createPremium);
  api.add("cancelPremium", [](const Call& call) { return subscribe(call.account, "none"); });
  api.addOrder("premium",
               [](const Call& call) { subscribe(call.account, call.get<Text>("state")); });
  api.addOrder("announcement", setAnnouncement);
  api.addToConfig(addPlayersPromotions);
  api.onSignIn(signedIn);
  // The offers are read once, at registration, so the configuration has to be loaded by then.
  addOffers(api);
}

}  // namespace bg::local

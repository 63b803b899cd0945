// What the API knows of tournaments; the hub runs them.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/items/inventory.h"

namespace bg::local {

namespace {

struct TournamentTips {
  bool hasSeenTimer = false;
};
FIELDS(TournamentTips, hasSeenTimer)

Value timerTooltipShown(const Call& call) {
  call.account.save(TournamentTips{.hasSeenTimer = true});
  return nullptr;
}

void hideSeenTooltip(const Account& account, const Dict& config) {
  if (!account.load<TournamentTips>().hasSeenTimer) return;
  config["popups"]["tournamentTimerPopup"].as<Dict>().set("show", false);
}

/// The one bonus that an offer's icons show.
void giveLuckyDice(const Account& buyer) {
  Inventory(buyer).give(*findItem(LUCKY_DICE));
}

/// The packages for a player who lacks an entry fee, under the billing service's id and the page's.
void addEntryFeeOffers(Api& api) {
  for (const Value& location : fromJson<List<Value>>(api.accounts().config()["tournaments"])) {
    for (const Value& offer : fromJson<List<Value>>(location["offers"])) {
      Product product{offer["price"].as<double>(), offer["amount"].as<std::int32_t>()};
      if (offer["icons"].isList()) product.grant = giveLuckyDice;
      api.products().add(offer["mobile_store_id"].as<Text>(), product);
      api.products().add("item_" + fromJson<Text>(offer["id"]), product);
    }
  }
}

}  // namespace

void addTournaments(Api& api) {
  api.add("EnterTournamentLobby", [](const Call&) { return Value(); });
  api.add("TournamentTimerTooltip", timerTooltipShown, REPLY_NOT_READ);
  api.addToConfig(hideSeenTooltip);
  addEntryFeeOffers(api);
}

}  // namespace bg::local

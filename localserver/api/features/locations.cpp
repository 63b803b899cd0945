// The locations, and those that a player has bought.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"

namespace bg::local {

namespace {

Value getLocations(const Call& call) {
  const Dict config = call.api.configOf(call.account);
  return Dict{{"r", config["room_parameters"]}, {"l", config["levels"]}};
}

/// The web edition's page calls it once the player has paid.
Value purchaseLevel(const Call& call) {
  call.account.buyLocation(call.location("location").level_id);
  return nullptr;
}

void markBought(const Account& account, const Dict& config) {
  for (Dict level : config["levels"].as<List<Dict>>()) {
    level.set("unlock_purchased", account.hasBought(level["level_id"].as<std::int32_t>()));
  }
}

}  // namespace

void addLocations(Api& api) {
  api.add("getLocations", getLocations);
  api.add("purchaseLevel", purchaseLevel, REPLY_NOT_READ);
  api.addToConfig(markBought);
}

}  // namespace bg::local

/*
 * Keeps one comma-joined string of popup names per account and turns it into the switches of that
 * player's configuration. The order "popups" saves the string; chooseLobbyPopups reads it back
 * through showsPopup whenever it is applied to a configuration. An account without an order falls
 * back on the usual popups, unless the greeting is None, in which case a sign-in stores a choice
 * that shows none of them.
 */
#include "localserver/api/lobby_popups.h"

#include "localserver/api/api.h"

#include <algorithm>

namespace bg::local {

namespace {

struct PopupChoice {
  Text on;  ///< names joined by commas, "usual" among them; empty until the first order
};
FIELDS(PopupChoice, on)

constexpr std::string_view USUAL_POPUPS[] = {"welcome", "tips", "collectGifts",
                                             "slot",    "rate", "deserve"};

void chooseLobbyPopups(const Account& account, const Dict& config) {
  const auto shows = [&](const char* name) { return showsPopup(account, name); };
  const auto part = [](const Value& parent, const char* key) { return parent[key].as<Dict>(); };
  const Value& popups = config["popups"];

  for (const char* name : {"store", "collectGifts", "like", "email"}) {
    part(popups, "order").set(name, shows(name));
  }
  part(popups, "premium").set("popup", shows("premium"));
  // Announcements are switched off by emptying their list, and when they are on, the list stays as
  // configured.
  if (!shows("announcements")) {
    part(popups, "announcments").set("announcments", List<Value>::make());
  }
  // With the welcome popup switched off, the app would start a new player's first match by itself.
  if (!shows("welcome")) part(config["user_info"], "params").set("is_new", false);
  if (!shows("tips")) {
    for (Dict tip : config["world_tutorials"].as<List<Dict>>()) tip.set("show", false);
  }
}

}  // namespace

void addLobbyPopups(Api& api, Greeting greeting) {
  api.addToConfig(chooseLobbyPopups);
  api.addOrder("popups",
               [](const Call& call) { call.account.save(PopupChoice{call.get<Text>("on")}); });
  if (greeting == Greeting::Usual) return;
  api.onSignIn([](const Account& account) {
    // "none" is no popup's name, but it makes the string non-empty, which ends the fallback on the
    // usual popups. An order given before the sign-in is kept.
    if (account.load<PopupChoice>().on.empty()) account.save(PopupChoice{"none"});
  });
}

bool showsPopup(const Account& account, std::string_view name) {
  // "usual,email" shows the usual popups and "email", while "email" alone shows nothing else.
  const bool isUsual = account.load<PopupChoice>().on.empty() || isPopupOrdered(account, "usual");
  return isPopupOrdered(account, name) || (isUsual && std::ranges::count(USUAL_POPUPS, name) > 0);
}

bool isPopupOrdered(const Account& account, std::string_view name) {
  const std::string names = "," + account.load<PopupChoice>().on + ",";
  return names.find("," + std::string(name) + ",") != std::string::npos;
}

}  // namespace bg::local

// The tips that a player has seen.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"

#include <algorithm>

namespace bg::local {

namespace {

struct SeenTips {
  List<Text> names;
};
FIELDS(SeenTips, names)

/// The switches of the lobby and of the game screen: {"name": ..., "show": true}.
std::vector<Dict> tipsIn(const Value& config) {
  std::vector<Dict> tips;
  for (const char* list : {"world_tutorials", "game_tutorials"}) {
    for (const Dict& tip : config[list].as<List<Dict>>()) tips.push_back(tip);
  }
  return tips;
}

// A name is stored only when the configuration lists it, and only once, so unknown or repeated
// reports do not lengthen the list.
Value deleteTutorial(const Call& call) {
  auto seen = call.account.load<SeenTips>();
  const auto name = call.get<Text>("name");
  const bool isTip =
      std::ranges::any_of(tipsIn(call.config.document()["config"]),
                          [&](const Dict& tip) { return tip["name"] == Value(name); });
  if (isTip && !seen.names.contains(name)) seen.names.add(name);
  call.account.save(seen);
  return nullptr;
}

void hideSeenTips(const Account& account, const Dict& config) {
  const auto seen = account.load<SeenTips>();
  // The loop's copies share their contents with the configuration, so set reaches it. Unseen tips
  // get true, which overwrites a false that was there before.
  for (Dict tip : tipsIn(config)) tip.set("show", !seen.names.contains(tip["name"].as<Text>()));
}

/// tips?seen=all, tips?seen=XpBar,FirstMove or tips?seen=none
void setSeenTips(const Call& call) {
  // The added commas let only whole names match: "XpBar,FirstMove" becomes ",XpBar,FirstMove,", in
  // which ",Xp," is not found.
  const std::string wanted = "," + call.get<Text>("seen") + ",";
  // Starting from an empty list makes the order replace what was seen before, so "none", which
  // matches no tip of another name, shows the tips again.
  SeenTips seen{List<Text>::make()};
  for (const Dict& tip : tipsIn(call.config.document()["config"])) {
    const auto name = tip["name"].as<Text>();
    if (wanted == ",all," || wanted.find("," + name + ",") != std::string::npos) {
      seen.names.add(name);
    }
  }
  call.account.save(seen);
}

}  // namespace

void addTutorials(Api& api) {
  api.add("deleteTutorial", deleteTutorial, REPLY_NOT_READ);
  api.addToConfig(hideSeenTips);
  api.addOrder("tips", setSeenTips);
}

}  // namespace bg::local

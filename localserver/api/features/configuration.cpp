// The configuration document and its four include files.

#include "localserver/api/api.h"
#include "localserver/api/features/daily_bonus.h"
#include "localserver/api/features/features.h"
#include "localserver/api/lobby_popups.h"
#include "localserver/to_json.h"

namespace bg::local {

namespace {

// Names a part of the document by its section and its key. The key also makes the file name and is
// the name under which a fault can be ordered for it.
struct Include {
  std::string section;
  std::string key;
  std::string path() const { return "/includes/" + key + ".json"; }
};
const Include INCLUDES[] = {{"custom_init_info", "i18n"},
                            {"config", "xp_rules"},
                            {"config", "taunts"},
                            {"config", "ban_words"}};

constexpr std::string_view LOCAL_FILES = "/BGContainer/Config/json_config_";

Dict documentOf(Api& api, const Account& account) {
  const Value settings = toJson(api.accounts().config().document()["custom_init_info"]);
  auto custom = settings["custom"].as<Dict>();
  // Both conditions must hold: a player without spins does not get the slot opened, even if its
  // popup is due.
  custom.set("open_slot", showsPopup(account, "slot") && spinsLeft(account) > 0);
  custom.set("fullScreenPromptShow", showsPopup(account, "fullScreen"));
  return {{"custom_init_info", settings}, {"config", api.configOf(account)}};
}

/// The local edition's file of a player, json_config_ID.txt, which has the includes merged in.
void serveLocalFile(Api& api, const Ref<HttpExchange>& exchange) {
  // What follows the prefix is, for example, "42.txt", and the text before the dot is the id.
  // Without a dot the whole rest is read as the id.
  const std::string name = exchange->path().substr(LOCAL_FILES.size());
  const auto account = api.accounts().find(fromJson<std::int32_t>(name.substr(0, name.find('.'))));
  if (!account) return exchange->answer(HttpBody::text("No such player"), 404);
  exchange->answer(HttpBody::json(documentOf(api, *account)));
}

Value getConfig(const Call& call) {
  const Dict document = documentOf(call.api, call.account);
  // Swaps the included parts for their addresses: "xp_rules" leaves its section and "xp_rules_inc"
  // holds the URL. The local file keeps the parts in place, although both start from documentOf.
  for (const Include& include : INCLUDES) {
    auto section = document[include.section].as<Dict>();
    section.remove(include.key);
    section.set(include.key + "_inc", call.config.url(include.path()));
  }
  return document;
}

}  // namespace

void addConfiguration(Api& api) {
  api.add("getConfig", getConfig, REPLY_NOT_READ);
  api.http().add(LOCAL_FILES, {&api, [&api](const Ref<HttpExchange>& exchange) {
                                 serveLocalFile(api, exchange);
                               }});
  for (const Include& include : INCLUDES) {
    // The handler outlives this loop. It may hold a reference to the include because INCLUDES
    // lasts as long as the program; a local copy would be gone by the first request.
    const auto serve = [&api, &include](const Ref<HttpExchange>& exchange) {
      // Include files pass through the faults like operations, so a fault for "all" strikes them
      // as well. The part is looked up anew when a request is carried out.
      api.faults().answer(include.key, exchange, [&]() -> ApiFaults::Reply {
        return {HttpBody::json(api.accounts().config().document()[include.section][include.key])};
      });
    };
    api.http().add(include.path(), {&api, serve});
  }
}

}  // namespace bg::local

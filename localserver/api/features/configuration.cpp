// The configuration document and its four include files.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/to_json.h"

namespace bg::local {

namespace {

struct Include {
  std::string section;
  std::string key;
  std::string path() const { return "/includes/" + key + ".json"; }
};
const Include INCLUDES[] = {{"custom_init_info", "i18n"},
                            {"config", "xp_rules"},
                            {"config", "taunts"},
                            {"config", "ban_words"}};

Value getConfig(const Call& call) {
  const Dict document{{"custom_init_info", toJson(call.config.document()["custom_init_info"])},
                      {"config", call.api.configOf(call.account)}};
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
  for (const Include& include : INCLUDES) {
    const auto serve = [&api, &include](const Ref<HttpExchange>& exchange) {
      api.faults().answer(include.key, exchange, [&]() -> ApiFaults::Reply {
        return {HttpBody::json(api.accounts().config().document()[include.section][include.key])};
      });
    };
    api.http().add(include.path(), {&api, serve});
  }
}

}  // namespace bg::local

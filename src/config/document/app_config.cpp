/*
 * Turns the server's document into the configuration that the rest of the program queries. Loading
 * has two steps: the plain fields are read first, then the raw JSON is consulted again to switch
 * sections off, apply feature switches and derive the hub address, tournament locations and ad
 * providers. The lookups below search those derived collections. A later push of locations
 * replaces only the rooms and levels.
 */
#include "config/document/app_config.h"

#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "config/user.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"

namespace bg {

namespace {

const PerWorld<Logger> appConfigLog{"AppConfig", 100};

}  // namespace

void AppConfig::update(const Value& json) {
  readFields(*this, json);
  for (Value* section :
       {&carousel, &adSettings, &behaviors, &popups, &afk, &announcements, &freeGifts,
        &inviteFriends, &playFriends, &tournamentPopup, &tournamentTimerPopup}) {
    // Later code can then test a section with isNull() alone, as the carousel and popups checks
    // below do.
    if (!fromJson<bool>(*section)) *section = {};  // false, 0 and "" switch a section off
  }
  if (!carousel.isNull()) StaticFunctions::debugPrint(QDRJSON::logText(carousel));
  // The test is on the raw JSON, so a key that is absent or holds another type ends as null, while
  // an empty list in the document stays a list.
  if (!json["ban_words"].isList()) ban_words = nullptr;
  if (!json["game_bettings"].isList()) game_bettings = nullptr;
  if (!json["deserve"].isList()) deserve = nullptr;

  const Value& switches = json["ftrs"];
  // The minutes count only while their switch is on; otherwise 0 lifts the limit, whatever number
  // the document gives.
  if (!fromJson<bool>(switches["idletime"]["e"])) maxIdleTimeInMinutes = 0;
  // Without this entry the global flag keeps its earlier value instead of being reset.
  if (fromJson<bool>(switches["fbpremium"])) {
    Globals->isPremium = fromJson<bool>(switches["fbpremium"]["e"]);
  }
  if (json["leaderboards"].isNull()) appConfigLog->warn("there are no leaderboards");
  if (!popups.isNull() && popups["invite"].isNull())
    appConfigLog->warn("the popups have no invite");

  const auto hub = fromJson<Text>(json["signalr_url"]);
  // The slash is added only to a configured address; the default is used as it stands.
  signalrUrl_ = hub.isNull() ? AppSettings->DEFAULT_SIGNALR_SERVER_URL : hub + "/";

  tournaments_ = fromJson<List<Ref<TournamentLocation>>>(json["tournaments"]);
  for (const Ref<TournamentLocation>& location : tournaments_) {
    // Needs the rooms that readFields() stored above, so the tournaments cannot be resolved before
    // it.
    location->room = StaticConfig->getRoomXML(location->roomId, room_parameters.rooms);
  }
  if (tournaments_.empty()) tournaments_ = nullptr;
  const Value& providers = json["adproviders"];
  if (json.isDict() && json.as<Dict>().has("adproviders") && !fromJson<bool>(providers)) {
    appConfigLog->warn("parseAdsProviders: there is no such key in config: \"adproviders\"!");
  }
  // Providers are handled last because this return ends the whole update when there are none.
  if (!providers.isDict()) return;
  for (const auto& [id, provider] : providers.as<Dict>()) {
    appConfigLog->info("parseAdsProviders: ", id);
    adProviders_.emplace(id, AdProviderVO(id, provider));
  }
}

void AppConfig::updateLocations(const Value& json) {
  room_parameters = fromJson<XML_room_parameters>(json["r"]);
  levels = fromJson<List<Ref<Level>>>(json["l"]);
}

Ref<TournamentLocation> AppConfig::getTournamentLocationByID(std::int32_t id) const {
  if (!tournaments_) return nullptr;
  Ref<TournamentLocation> latest;
  for (const Ref<TournamentLocation>& location : tournaments_) {
    // The search runs to the end, so the last of several locations with the same id is returned.
    if (location->id == id) latest = location;
  }
  return latest;
}

const AdProviderVO* AppConfig::getADProviderConfig(std::string_view id) const {
  const auto found = adProviders_.find(id);
  if (found != adProviders_.end()) return &found->second;
  appConfigLog->warn("getADProviderConfig: there is no provider with id " + std::string(id));
  return nullptr;
}

std::int32_t AppConfig::curGiftId() const {
  // Only mode 1 counts as on; any other mode gives -1 even if an item is set.
  const bool isOn = fromJson<std::int32_t>(gifts["mode"]) == 1;
  return isOn ? fromJson<std::int32_t>(gifts["item"]) : -1;
}

void XML_root::update(const Value& json) {
  const Value& initInfo = json["customInitInfo"];
  // Two spellings of the key are accepted, and the camel-case one takes precedence when both are
  // present.
  customInitInfo =
      fromJson<XML_customInitInfo>(initInfo.isNull() ? json["custom_init_info"] : initInfo);
  config = fromJson<Ref<AppConfig>>(json["config"]);
}

void XML_RegisterAll::registerAll() {
  SerializableClass::registerAll<
      XML_entry, XML_game_parameters, XML_taunt, XML_UnknownUserTemplate, XML_room,
      XML_customInitInfo, AppConfig, XML_root, XML_room_parameters, XML_extra_args, XML_FromTable,
      XML_user_info, XML_params, Level, XML_tutorial, XML_leaderboard, XML_leaderboard_top,
      XML_xp_info, XML_slot_machine, XML_opponent, XML_opponent_chat, XML_opponent_rematch,
      XML_tip_to_dealer, XpRule, EffectData, User>();
}

}  // namespace bg

/*
 * Configuration documents are read from JSON and checked through the typed AppConfig that results.
 * The load() helper installs a document in StaticConfig and then lets it take effect, so a later
 * load within a test shows what is replaced and what stays. The cases cover absent and
 * switched-off sections, feature switches, tournaments, ad providers, translations and rooms
 * updated in place.
 */
#include "config/document/app_config.h"

#include "app/edition/globals.h"
#include "tests/support/config_test.h"

#include <fstream>
#include <sstream>

namespace bg {
namespace {

class AppConfigTest : public ConfigTest {
 protected:
  static const AppConfig& config() { return *StaticConfig->config; }
};

TEST_F(AppConfigTest, LoadsAnEmptyDocument) {
  load("{}");
  EXPECT_EQ(config().signalrURL(), "http://127.0.0.1:8080/signalr/");
  EXPECT_TRUE(config().tournamentLocations().isNull());
  // Looking inside an absent section gives null at each step, so callers can chain keys without
  // checking.
  EXPECT_TRUE(config().popups["welcome"]["popup"].isNull());
  EXPECT_EQ(config().curGiftId(), -1);
  EXPECT_FALSE(config().isAdProviderEnabled("any"));
  EXPECT_EQ(XpRule::getRule("NoMoves"), nullptr);
}

TEST_F(AppConfigTest, FindsEveryPartOfTheLocalServersDocument) {
  std::ostringstream text;
  // The path is relative, so the tests must run from the directory that contains localserver.
  text << std::ifstream("localserver/data/config.json").rdbuf();
  const auto root = fromJson<XML_root>(parseJson(text.str()));
  for (const Field& field : recordType<AppConfig>().fields()) {
    // Goes through the declared fields of AppConfig, so a new field is covered at once. Null, 0,
    // false and an empty list all count as missing, which means the document must give each field
    // a value that differs from these.
    const Value value = field.get(root.config.get());
    const bool isMissing = value.isNull() || value == Value(0) || value == Value(false) ||
                           (value.isList() && value.as<List<Value>>().empty());
    EXPECT_FALSE(isMissing) << field.name;
  }
  StaticConfig->config = root.config;
  StaticConfig->loaded();
  Level::initLevels(config().levels);
  // A new player with the tokens of this document and experience level 1 must be able to enter the
  // very first level.
  EXPECT_EQ(Level::getFirstAvailable(StaticConfig->my_user->tokensInLeague(), 1),
            Level::getFirst());
  EXPECT_EQ(config().tournamentLocations().size(), 5);
}

TEST_F(AppConfigTest, SwitchesFeatures) {
  load(R"({"ftrs": {"double": {"e": true}, "fbpremium": {"e": 1},
                    "idletime": {"e": false, "minutes": 30}}, "gifts": {"mode": "1", "item": 7}})");
  EXPECT_TRUE(config().double_prompt);
  EXPECT_FALSE(config().roomupdate);
  // The 30 minutes count only while the switch "e" is on; otherwise the limit is 0.
  EXPECT_EQ(config().maxIdleTimeInMinutes, 0);
  EXPECT_EQ(config().curGiftId(), 7);
  load(R"({"ftrs": {"idletime": {"e": true, "minutes": 30}}})");
  EXPECT_EQ(config().maxIdleTimeInMinutes, 30);
  EXPECT_TRUE(Globals->isPremium) << "only the switch itself turns it off";
}

TEST_F(AppConfigTest, ReplacesTheRulesOfTheOneBefore) {
  load(R"({"xp_rules": [{"id": 1, "name": "NoMoves", "xp": 5}]})");
  // The rules are looked up by name through XpRule itself and not through a document, so a second
  // load must replace the entry of the first.
  load(R"({"xp_rules": [{"id": 1, "name": "NoMoves", "xp": 8}]})");
  EXPECT_EQ(XpRule::getRule("NoMoves")->xp, 8);
}

TEST_F(AppConfigTest, TakesSwitchedOffSectionsForAbsent) {
  // The server may send 0, false, an empty list or an empty text for a section that is off. All of
  // these must read as null, like a section that is not there.
  load(
      R"({"banners": 0, "tournaments": [], "popups": {"afk": false, "invite": {"free_gifts": ""}}})");
  for (const Value& section : {config().carousel, config().afk, config().freeGifts}) {
    EXPECT_TRUE(section.isNull());
  }
  EXPECT_TRUE(config().deserve.isNull());
  EXPECT_TRUE(config().tournamentLocations().isNull());
  EXPECT_EQ(config().getTournamentLocationByID(1), nullptr);
}

TEST_F(AppConfigTest, HasTournaments) {
  load(R"({"room_parameters": {"rooms": [{"room_id": 3}]}, "tournaments": [
    {"level_id": 1, "level_name": "Old", "room_id": 3, "min_bet": 9, "free_match": true},
    {"level_id": 1, "level_name": "New", "room_id": 3, "entry_fee": "500", "offers": [
      {"id": 2, "name": "", "category": "", "url": "", "price": 1.99, "amount": 900,
       "mobile_store_id": "coins"}]}]})");
  // Both entries have the id 1, and the later one is found. Its fee comes as the text "500" and
  // still works as a number: 500 coins are enough, 499 are not.
  const auto location = config().getTournamentLocationByID(1);
  EXPECT_EQ(location->name, "New");
  EXPECT_EQ(location->room, StaticConfig->getRoomXML(3));
  EXPECT_EQ(location->offers[0]->mobileStoreID, "coins");
  EXPECT_TRUE(location->canPlay(500));
  EXPECT_FALSE(location->canPlay(499));
  const auto old = config().tournamentLocations()[0];
  EXPECT_TRUE(old->offers.isNull());
  EXPECT_EQ(old->unlockPrice, 0);
  // The values for min_bet and free_match in the document are not taken over into the location.
  EXPECT_EQ(old->minBet, 0);
  EXPECT_FALSE(old->freeMatch);

  // An unknown room or an incomplete offer throws while the document is being read. That is before
  // load() assigns the new configuration, so the old one stays in place.
  EXPECT_THROW(load(R"({"tournaments": [{"room_id": 4}]})"), Error);
  EXPECT_THROW(load(R"({"room_parameters": {"rooms": [{"room_id": 3}]},
    "tournaments": [{"room_id": 3, "offers": [{"id": 2}]}]})"),
               Error);
  EXPECT_EQ(config().getTournamentLocationByID(1), location) << "the one before stays";
}

TEST_F(AppConfigTest, KnowsAdProviders) {
  load(R"({"adproviders": {"video": {"appid": 12, "params": "zone:a:b,quiet"}, "wall": {}}})");
  const AdProviderVO* video = config().getADProviderConfig("video");
  EXPECT_EQ(video->appID(), "12");
  // The parameters are split at commas and then at colons. "zone:a:b" gives zone the value "a" and
  // drops the "b", while "quiet" has no colon and gets an empty value.
  EXPECT_EQ(video->parameters().at("zone"), "a");
  EXPECT_EQ(video->parameters().at("quiet"), "");
  // An empty entry is enough to enable a provider.
  EXPECT_TRUE(config().isAdProviderEnabled("wall"));
  EXPECT_EQ(config().getADProviderConfig("other"), nullptr);
}

TEST_F(AppConfigTest, BringsTranslationsUnderEitherName) {
  for (const char* key : {"customInitInfo", "custom_init_info"}) {
    const auto root = fromJson<XML_root>(Dict{{key, Dict{{"i18n", Dict{{"Yes", "Ja"}}}}}});
    EXPECT_EQ(root.customInitInfo.i18n["Yes"], Value("Ja")) << key;
  }
}

TEST_F(AppConfigTest, RefreshesRoomsForAllWhoHoldThem) {
  load(R"({"room_parameters": {"rooms": [{"room_id": 3, "max_users": 2, "game_kind": "OldBoard"}]},
           "levels": [{"level_id": 1, "room_id": 3}]})");
  Level::initLevels(config().levels);
  const Ref<XML_room> room = StaticConfig->getRoomXML(3);
  const char* servers = "a:1:socket,b:2:polling,c:3:polling,d:4:socket";
  // The update changes the room object itself, so the level that refers to it sees the new
  // servers. It replaces rather than merges: max_users is absent here and falls from 2 to 0.
  room->update(Dict{{"room_id", 3}, {"all_java_ips", servers}, {"game_kind", "Dice"}});
  EXPECT_EQ(Level::getFirst()->room->all_java_ips, servers);
  EXPECT_EQ(room->max_users, 0);
  EXPECT_TRUE(room->game_kind.isNull());

  Globals->useLongPolling = true;
  room->update(Dict{{"all_java_ips", servers}});
  // With long polling only a polling server is kept. Of b and c, which both qualify, it is c, the
  // later one.
  EXPECT_EQ(room->all_java_ips, "c:3:polling");
  // A null update changes nothing.
  room->update(nullptr);
  EXPECT_EQ(room->all_java_ips, "c:3:polling");
}

}  // namespace
}  // namespace bg

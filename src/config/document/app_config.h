#pragma once

#include "config/ad_provider_vo.h"
#include "config/document/xml_records.h"
#include "config/locations/tournament_location.h"
#include "config/xp_rule.h"

#include <string_view>
#include <vector>

namespace bg {

/// The server's configuration for this run: rooms and locations, the own user, the bot, offers and
/// feature switches. Features may modify it; it is never sent back.
///
/// A Value has the shape in which the document brings it; its parts are null where the document
/// lacks them. So are `ban_words`, `game_bettings`, `deserve` and an empty `tournamentLocations()`.
class AppConfig final : public Object {
 public:
  // The player and the game
  XML_extra_args extra_args;
  XML_user_info user_info;
  XML_UnknownUserTemplate unknown_user_template;
  XML_game_parameters game_parameters;
  Text game_name;
  Text league_stage_id;  ///< the coins' id in stakes
  XML_xp_info xp_info;
  List<XpRule> xp_rules;
  XML_opponent opponent;  ///< the bot
  XML_tip_to_dealer tip_to_dealer;
  List<XML_taunt> taunts;
  List<Value> ban_words;

  // Rooms and locations
  XML_room_parameters room_parameters;
  List<Ref<Level>> levels;
  std::int32_t remove_board_min_level = 0;  ///< from this XP level on the lobby hides location 1

  // Feature switches
  bool double_prompt = false;
  bool slotsMinigameEnabled = false;
  bool roomupdate = false;  ///< reload a room before each match
  bool useMobileStorage = false;
  std::int32_t maxIdleTimeInMinutes = 0;  ///< 0: no limit
  Value features;
  List<XML_tutorial> lobby_tutorials;
  List<XML_tutorial> game_tutorials;

  // Offers
  Value gifts;
  Value megabonus;
  List<Value> game_bettings;
  List<Value> deserve;
  Value carousel;
  Value promotion;
  Value popups;
  Value announcements;
  Value afk;
  Value freeGifts;
  Value inviteFriends;
  Value playFriends;
  Value tournamentPopup;
  Value tournamentTimerPopup;

  // Other features
  Text slot_machine_url;
  Text leaderboard_url;
  Text top_leaderboard_url;
  Text leaderboard_default;  ///< the tab that shows first
  Value fb;                  ///< the texts of shares
  Value marketing;
  Value behaviors;
  Value adSettings;

  void update(const Value& json);
  /// Applies a pushed update of rooms and locations.
  void updateLocations(const Value& json);

  /// The address of the tournament hub.
  const Text& signalrURL() const { return signalrUrl_; }
  const List<Ref<TournamentLocation>>& tournamentLocations() const { return tournaments_; }
  /// Null when there is none.
  Ref<TournamentLocation> getTournamentLocationByID(std::int32_t id) const;

  bool isAdProviderEnabled(std::string_view id) const { return adProviders_.contains(id); }
  /// Null when there is none.
  const AdProviderVO* getADProviderConfig(std::string_view id) const;

  /// The id of the current free gift; -1 when there is none.
  std::int32_t curGiftId() const;

 private:
  Text signalrUrl_;
  List<Ref<TournamentLocation>> tournaments_ = List<Ref<TournamentLocation>>::make();
  std::map<std::string, AdProviderVO, std::less<>> adProviders_;
};
FIELDS(AppConfig, extra_args, user_info, unknown_user_template, game_parameters, game_name,
       league_stage_id, xp_info, xp_rules, opponent, tip_to_dealer, taunts, ban_words,
       room_parameters, levels, remove_board_min_level, double_prompt, slotsMinigameEnabled,
       roomupdate, useMobileStorage, maxIdleTimeInMinutes, features, lobby_tutorials,
       game_tutorials, gifts, megabonus, game_bettings, deserve, carousel, promotion, popups,
       announcements, afk, freeGifts, inviteFriends, playFriends, tournamentPopup,
       tournamentTimerPopup, slot_machine_url, leaderboard_url, top_leaderboard_url,
       leaderboard_default, fb, marketing, behaviors, adSettings)
JSON_KEYS(AppConfig, {"double_prompt", "ftrs.double.e"},
          {"slotsMinigameEnabled", "ftrs.slotsminigame.e"}, {"roomupdate", "ftrs.roomupdate.e"},
          {"useMobileStorage", "ftrs.usemobilestorage.e"},
          {"maxIdleTimeInMinutes", "ftrs.idletime.minutes"}, {"lobby_tutorials", "world_tutorials"},
          {"carousel", "banners"}, {"announcements", "popups.announcments"}, {"afk", "popups.afk"},
          {"freeGifts", "popups.invite.free_gifts"}, {"inviteFriends", "popups.invite.inv_friends"},
          {"playFriends", "popups.invite.play_friends"},
          {"tournamentPopup", "popups.tournamentPopup"},
          {"tournamentTimerPopup", "popups.tournamentTimerPopup"},
          {"leaderboard_default", "leaderboards.default"}, {"adSettings", "ad_campaigns"})

/// The whole configuration document.
struct XML_root {
  XML_customInitInfo customInitInfo;
  Ref<AppConfig> config;

  void update(const Value& json);
};
FIELDS(XML_root, customInitInfo, config)

/// Registers the document's records for deserialisation.
namespace XML_RegisterAll {
void registerAll();
}

}  // namespace bg

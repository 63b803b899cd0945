#pragma once

#include "config/document/xml_room.h"
#include "runtime/core/per_world.h"

namespace bg {

/// An animation that a location's board plays now and then.
struct EffectData {
  std::int32_t id = 0;
  Text url;  ///< null: there is none
};
FIELDS(EffectData, id, url)

/// A location: a board with its stakes, its art and its music, bound to a room of the game server.
class Level : public Object {
 public:
  std::int32_t id = 0;
  Text name;  ///< also selects the board's sounds
  std::int32_t minBet = 0;
  std::int32_t maxBet = 0;
  bool unlockPurchased = false;
  double unlockPrice = 0;
  std::int32_t minXPLevel = 0;  ///< the XP level that unlocks it for free
  Text boardUrl;
  Text icon;
  Text soundTrack;
  std::int32_t roomId = 0;
  std::int32_t secondsPerMove = 0;
  bool freeMatch = false;       ///< offered to players who cannot pay
  bool invite = false;          ///< for matches with friends
  std::int32_t altLevelId = 0;  ///< the location for further matches after one with a friend
  Text sharePic;
  List<EffectData> effects = List<EffectData>::make();  ///< two at most are played

  Ref<XML_room> room;

  virtual bool canPlay(std::int32_t coins) const;
  bool isLocked(std::int32_t xpLevel) const;
  /// The index among all locations; -1 for a tournament location.
  std::int32_t position() const;
  bool isFirst() const { return position() == 0; }
  bool isLast() const { return position() == totalLevels() - 1; }

  /// Builds the list, unless it exists.
  static void initLevels(const List<Ref<Level>>& levels);
  static std::int32_t totalLevels();

  // Null when there is no such location.

  static Ref<Level> getLevel(std::int32_t id);
  /// The index is clamped to the list.
  static Ref<Level> getLevelByIndex(std::int32_t index);
  static Ref<Level> getFirst() { return getLevelByIndex(0); }
  static Ref<Level> getLast() { return getLevelByIndex(totalLevels() - 1); }
  /// The first location that the player can play now, without the one for friends; null when there
  /// is none.
  static Ref<Level> getFirstAvailable(std::int32_t coins, std::int32_t xpLevel);
  static Ref<Level> getLastAvailable(std::int32_t coins, std::int32_t xpLevel);
  /// The available location with the highest stake.
  static Ref<Level> getHighestAvailable(std::int32_t coins, std::int32_t xpLevel);
  /// The first that is not for matches with friends; else the last.
  static Ref<Level> getFirstNotPWF();
  /// The first that is for matches with friends; else the first.
  static Ref<Level> getInviteLevel();

  static void iOS_Reset();

  /// `Level::locations->currentLevel`
  struct Locations : Object {
    List<Ref<Level>> allLevels = List<Ref<Level>>::make();  ///< in the order of the configuration
    Ref<Level> currentLevel;           ///< the location being played or entered
    std::int32_t MIN_BET = INT32_MAX;  ///< the smallest minimum bet seen so far

    void gotLevelUnlockPurchased(const Value& id);
  };
  static inline const PerWorld<Locations> locations{};
};
FIELDS(Level, id, name, minBet, maxBet, unlockPurchased, unlockPrice, minXPLevel, boardUrl, icon,
       soundTrack, roomId, secondsPerMove, freeMatch, invite, altLevelId, sharePic, effects)
JSON_KEYS(Level, {"id", "level_id"}, {"name", "level_name"}, {"minBet", "min_bet"},
          {"maxBet", "max_bet"}, {"unlockPurchased", "unlock_purchased"},
          {"unlockPrice", "unlock_price"}, {"minXPLevel", "min_xp_level"},
          {"boardUrl", "board_vxf_url"}, {"soundTrack", "sound_track"}, {"roomId", "room_id"},
          {"secondsPerMove", "seconds_per_move"}, {"freeMatch", "free_match"},
          {"altLevelId", "alternative_level_id"}, {"sharePic", "share_pic"})

}  // namespace bg

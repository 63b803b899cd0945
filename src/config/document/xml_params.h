#pragma once

#include "protocol/records.h"

namespace bg {

/// A user's profile, as in the configuration and as the game server stores it for a room.
struct XML_params {
  bool is_male = false;
  Text name;
  Text avatar_url;
  Stake tokens = Stake::empty();
  std::int32_t game_rating = 0;
  Text playingSince;
  List<std::int32_t> stats{0, 0};  ///< matches won, matches lost
  std::int32_t channelId = 0;
  std::int32_t xp_level = 0;
  bool is_new = false;        ///< known only for the own user, like the next field
  bool is_suspected = false;  ///< suspected of cheating
  List<Value> ld_prizes = List<Value>::make();  ///< prizes won in leaderboards

  /// Reads the keys that are present; other fields stay unchanged.
  void update(const Value& json);
  /// The same from the game server's pairs. Coins that are no valid stake are ignored.
  void updateFromPairs(const List<StringEntry>& pairs);
  /// The pairs to store on the game server.
  List<StringEntry> asPairs() const;

  /// A deep copy.
  XML_params copy() const;
};
FIELDS(XML_params, is_male, name, avatar_url, tokens, game_rating, playingSince, stats, channelId,
       xp_level, is_new, is_suspected, ld_prizes)

}  // namespace bg

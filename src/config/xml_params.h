#pragma once

#include "protocol/records.h"

namespace bg {

/// A user's profile, as the configuration has it, and as the game server keeps it for everyone in a
/// room.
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
  bool is_new = false;                          ///< told of the own user alone, as is the next
  bool is_suspected = false;                    ///< of cheating
  List<Value> ld_prizes = List<Value>::make();  ///< won in leaderboards

  /// Takes what is there; the other fields stay as they are.
  void update(const Value& json);
  /// The same from what the game server keeps. Coins that are no stake are an Error, and nothing
  /// has changed then.
  void updateFromPairs(const List<StringEntry>& pairs);
  /// What the game server shall keep.
  List<StringEntry> asPairs() const;

  /// Shares no list with this one.
  XML_params copy() const;
};
FIELDS(XML_params, is_male, name, avatar_url, tokens, game_rating, playingSince, stats, channelId,
       xp_level, is_new, is_suspected, ld_prizes)

}  // namespace bg

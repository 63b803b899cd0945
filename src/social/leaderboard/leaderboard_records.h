#pragma once

#include "runtime/data/record.h"

namespace bg {

/// One place of a board.
struct LeaderboardUser {
  Text name;
  Text avatar;
  double value = 0;  ///< the figure that is ranked
  std::int32_t userID = 0;
  std::int32_t position = 0;
};
FIELDS(LeaderboardUser, name, avatar, value, userID, position)
JSON_KEYS(LeaderboardUser, {"userID", "userId"})

/// The places from and to, inclusive, win a prize item.
struct PrizeRange {
  std::int32_t from = 0;
  std::int32_t to = 0;
  std::int32_t item_id = 0;
};
FIELDS(PrizeRange, from, to, item_id)

/// The reply to "getLeaderboard".
struct LeaderboardReply {
  Value bestValue;   ///< the pot; may be null
  Value expiration;  ///< the end of the period, in seconds since 1970; may be null
  List<PrizeRange> prizes;
  List<LeaderboardUser> positions;
};
FIELDS(LeaderboardReply, bestValue, expiration, prizes, positions)

/// An element of the own user's prize list.
struct LeaderboardPrize {
  std::int32_t id = 0;
  Text medium_image;
  Text large_image;
  Text share_id;  ///< names a story in the configuration's "fb"

  /// An empty prize when the list has no such one.
  static LeaderboardPrize find(std::int32_t prizeId);
};
FIELDS(LeaderboardPrize, id, medium_image, large_image, share_id)

}  // namespace bg

/*
 * Looks up a prize by id in the player's configuration, parsing the whole list anew at each call.
 */
#include "social/leaderboard/leaderboard_records.h"

#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg {

LeaderboardPrize LeaderboardPrize::find(std::int32_t prizeId) {
  for (const auto& prize :
       fromJson<List<LeaderboardPrize>>(StaticConfig->my_user->params.ld_prizes)) {
    if (prize.id == prizeId) return prize;
  }
  return {};
}

}  // namespace bg

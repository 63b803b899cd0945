#pragma once

#include "config/locations/level.h"
#include "config/store_item_vo.h"

namespace bg {

/// A location where a knockout tournament is played.
class TournamentLocation final : public Level {
 public:
  double prizeAmount = 0;
  std::int32_t entryFee = 0;
  std::int32_t usersLimit = 0;  ///< 4 or 8 players
  /// Coins for who lacks the entry fee. Null when the configuration names none.
  List<Ref<StoreItemVO>> offers = List<Ref<StoreItemVO>>::make();

  bool canPlay(std::int32_t coins) const override { return coins >= entryFee; }

  void update(const Value& json);
};
FIELDS(TournamentLocation, prizeAmount, entryFee, usersLimit, offers)
JSON_KEYS(TournamentLocation, {"prizeAmount", "prize_amount"}, {"entryFee", "entry_fee"},
          {"usersLimit", "users_limit"})

}  // namespace bg

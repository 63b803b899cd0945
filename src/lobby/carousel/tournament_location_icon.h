#pragma once

#include "config/locations/tournament_location.h"
#include "lobby/carousel/level_icon.h"

namespace bg {

/// A location in the tournament lobby's carousel: its entry fee, number of players and prize.
class TournamentLocationIcon final : public LevelIcon {
 public:
  explicit TournamentLocationIcon(const Ref<TournamentLocation>& location);

  void rollOver() override;
  void rollOut() override;
  void dispose() override;

  /// 500, 1.25k, 15k, 1M; a billion is 1000M.
  static Text shortForm(double amount);
};

}  // namespace bg

#pragma once

#include "match/screen/features/game_mini_games.h"
#include "match/screen/features/game_tournament.h"
#include "runtime/core/per_world.h"

namespace bg {

/// The other features that show on the game screen. Each replaces its default at start-up.
struct GameFeatureSet {
  Ref<GameTournament> tournament = make<GameTournament>();
  Ref<GameMiniGames> miniGames = make<GameMiniGames>();
};
inline const PerWorld<GameFeatureSet> GameFeatures;

}  // namespace bg

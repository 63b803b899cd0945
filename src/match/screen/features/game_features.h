#pragma once

#include "match/screen/features/game_tournament.h"
#include "runtime/core/per_world.h"

namespace bg {

/// The other features that show on the game screen. Each replaces its default at start-up.
struct GameFeatureSet {
  Ref<GameTournament> tournament = make<GameTournament>();
};
inline const PerWorld<GameFeatureSet> GameFeatures;

}  // namespace bg

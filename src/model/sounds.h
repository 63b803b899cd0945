#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

namespace bg {

class Level;

/// The catalogue of the app's sounds. It registers them with the SoundManager, which plays them by
/// name.
namespace Sounds {

inline constexpr const char* SEARCH_CUE = "bg_search_cue";
inline constexpr const char* TOURNAMENT_NEXT_ROUND = "tournament_next_round";
inline constexpr const char* TOURNAMENT_WIN = "tournament_win";
inline constexpr const char* TOURNAMENT_WIN_MATCH = "tournament_win_match";

/// Calling it again has no effect.
void loadAppSounds();
/// Registers a location's board sounds and music, and makes them the current ones. Null has no
/// effect.
void loadLocationSounds(const Ref<Level>& location);

// The sounds of the current location; empty before the first one.

const Text& pieceSound();
const List<Text>& rollSounds();

}  // namespace Sounds

}  // namespace bg

#pragma once

#include "runtime/core/text.h"

namespace bg {

/// Tells the hosting page of a player's first steps.
namespace Achievements {

inline constexpr const char* FIRST_MATCH_STARTED = "firstMatchStarted";  ///< once in a run
inline constexpr const char* FIRST_DICE_ROLL = "firstDiceRoll";

void publish(const Text& name);

}  // namespace Achievements

}  // namespace bg

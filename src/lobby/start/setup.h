#pragma once

namespace bg::MatchStartSetup {

/// Lets the game screen start new searches.
void start();
/// Cancels a match start that is under way.
void reset();

}  // namespace bg::MatchStartSetup

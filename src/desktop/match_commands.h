#pragma once

namespace bg {

/// Adds the driver's commands for whole turns. They play through the pointer, as a player would,
/// with legal moves drawn from the world's seed, and accept a double that the opponent offers.
///
///     turn [taps|drags]     waits for the player's turn and plays it; also ends with the match
///     match [taps|drags]    goes on until the match is over
///     play-until NAME       goes on until that shows, and fails if the match ends first
void addMatchCommands();

}  // namespace bg

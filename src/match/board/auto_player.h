#pragma once

namespace bg {

/// Adds two commands to the driver. Both play as a player would, through the pointer, with legal
/// moves drawn from the world's seed; both accept a double that the opponent offers.
///
///     turn [taps|drags]     waits for the player's turn and plays it; also ends with the match
///     match [taps|drags]    goes on until the match is over
///     play-until NAME       goes on until that shows, and fails if the match ends first
void addAutoPlayerCommands();

}  // namespace bg

#pragma once

namespace bg {

/// The tips on the board that guide a player through the first two moves of the first match.
namespace FTUE {

void showFirstMoveStepTutorial();
void showSeconMoveStepTutorial();

}  // namespace FTUE

}  // namespace bg

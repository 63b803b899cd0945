#pragma once

namespace bg {

class BoardContainer;

/// The tips on the board that guide a player through the first two moves of the first match.
namespace FTUE {

void showFirstMoveStepTutorial();
void showSeconMoveStepTutorial();

/// True in the first match until the player's second roll: the board then shows no highlights,
/// and neither Undo nor Done.
bool isGuiding();
/// The player has pressed on the board.
void closeMoveTips(BoardContainer& board);
/// The player has put a piece back.
void showMoveTipAgain();

}  // namespace FTUE

}  // namespace bg

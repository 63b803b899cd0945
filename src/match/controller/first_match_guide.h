#pragma once

namespace bg {

class BoardContainer;

/// Moves the guide of the player's first match through its steps. Outside that match nothing
/// happens.
namespace FirstMatchGuide {

void myTurnBegan();
void myRollBegan();
void myRollEnded(BoardContainer& board);
/// The player has made a step of the turn.
void pieceMoved();
void opponentsRollEnded(BoardContainer& board);
void matchEnded(BoardContainer& board);

/// Whether the guide waits for the player's first move, which is never played automatically.
bool isAtFirstMove();

}  // namespace FirstMatchGuide

}  // namespace bg

/*
 * Keeps the player's first match in step with its tutorial, with Tutorial::newUserCurStep as the
 * only state. The hooks called on turns, rolls and moves compare that step through isAt or move it
 * through advance, so a hook that comes at another step leaves it alone. The steps go from the
 * click to roll through the first and second move to the opponent's move, and end at the second
 * roll.
 */
#include "match/controller/first_match_guide.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "match/board/board_container.h"
#include "match/board/ftue.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/data/letter_case.h"

namespace bg::FirstMatchGuide {

namespace {

// The match is tested before the step, so a step left over from the first match has no effect in a
// later one.
bool isAt(const char* step) {
  return StaticConfig->isUserFirstMatch() && Tutorial::INSTANCE->newUserCurStep == step;
}

/// Whether the guide was at `from`.
bool advance(const char* from, const char* to) {
  if (!isAt(from)) return false;
  Tutorial::INSTANCE->newUserCurStep = to;
  return true;
}

void closeGuideTip(const char* name) {
  Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, name, {.isFTUE = true});
}

}  // namespace

void myTurnBegan() {
  if (isAt(Tutorial::OPPONENTS_MOVE_STEP)) closeGuideTip(Tutorial::OPPONENTS_MOVE);
}

void myRollBegan() {
  if (StaticConfig->isUserFirstMatch()) closeGuideTip(Tutorial::ROLL_DICE_BTN);
}

void myRollEnded(BoardContainer& board) {
  // At most one branch runs, since the second advance is tried only when the first has changed
  // nothing.
  if (advance(Tutorial::CLICK_TO_ROLL_STEP, Tutorial::FIRST_MOVE_STEP)) {
    FTUE::showFirstMoveStepTutorial();
  } else if (advance(Tutorial::OPPONENTS_MOVE_STEP, Tutorial::SECOND_ROLL_STEP)) {
    board.highlightPieces(true);
  }
}

void pieceMoved() {
  if (advance(Tutorial::FIRST_MOVE_STEP, Tutorial::SECOND_MOVE_STEP)) {
    FTUE::showSeconMoveStepTutorial();
  }
}

void opponentsRollEnded(BoardContainer& board) {
  // The tip opened below stays until myTurnBegan closes it; the step itself moves on later, in
  // myRollEnded.
  if (!advance(Tutorial::SECOND_MOVE_STEP, Tutorial::OPPONENTS_MOVE_STEP)) return;
  Tutorial::INSTANCE->show2({.category = Tutorial::GAME,
                             .name = Tutorial::OPPONENTS_MOVE,
                             .art = assets()->newTutorialOpponentsMove(),
                             .title = upperCase(I18n::getVar("Opponent's turn"))},
                            &board, {-130, -90});
}

void matchEnded(BoardContainer& board) {
  if (!StaticConfig->isUserFirstMatch()) return;
  Tutorial::INSTANCE->closeCurrentTutorial({}, {}, {.isFTUE = true});
  board.highlightPieces(false);
}

bool isAtFirstMove() {
  return isAt(Tutorial::FIRST_MOVE_STEP);
}

}  // namespace bg::FirstMatchGuide

/*
 * Shows the tips for the first and second move, closes them, and brings the right one back after a
 * piece was put back. The tutorial's current step selects the tip to bring back. Guiding, closing
 * and reopening are limited to the user's first match, but the two functions that show a tip do
 * not check this themselves.
 */
#include "match/board/ftue.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "match/board/board_container.h"
#include "match/controller/bg_game.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

Text inCapitals(const Text& key) {
  return upperCase(I18n::getVar(key));
}

void showOnPiece(const Tip& tip, Point piece) {
  const Ref<BGGame> game = BGGame::INSTANCE();
  const Ref<BoardContainer> board = game->getBoard();
  Tutorial::INSTANCE->show2(tip, board, piece, Tutorial::pieceSpotlight(*game));
  // closeMoveTips is the counterpart that turns this highlight off.
  board->highlightPieces(true);
}

}  // namespace

void FTUE::showFirstMoveStepTutorial() {
  showOnPiece({Tutorial::GAME, Tutorial::FIRST_MOVE, assets()->newTutorialFirstMove(),
               inCapitals("Click to play"), inCapitals("The higher dice moves first")},
              {-233, -31});
}

void FTUE::showSeconMoveStepTutorial() {
  showOnPiece({Tutorial::GAME, Tutorial::SECOND_MOVE, assets()->newTutorialSecondMove(),
               inCapitals("Make your 2nd move"), nullptr},
              {-76, 149});
}

bool FTUE::isGuiding() {
  // Every step other than the second roll counts as guiding during the first match.
  return StaticConfig->isUserFirstMatch() &&
         Tutorial::INSTANCE->newUserCurStep != Tutorial::SECOND_ROLL_STEP;
}

void FTUE::closeMoveTips(BoardContainer& board) {
  if (!StaticConfig->isUserFirstMatch()) return;
  // The current step is not consulted, so both tips are closed whichever one is open.
  for (const char* tip : {Tutorial::FIRST_MOVE, Tutorial::SECOND_MOVE}) {
    Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, tip, {.isFTUE = true});
  }
  board.highlightPieces(false);
}

void FTUE::showMoveTipAgain() {
  if (!StaticConfig->isUserFirstMatch()) return;
  const Text step = Tutorial::INSTANCE->newUserCurStep;
  if (step == Tutorial::FIRST_MOVE_STEP) showFirstMoveStepTutorial();
  if (step == Tutorial::SECOND_MOVE_STEP) showSeconMoveStepTutorial();
}

}  // namespace bg

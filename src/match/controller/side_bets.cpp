/*
 * Decides whether a player gets side bets in a match and which bet event to look for around a
 * roll. start returns null for those who get none, so callers must test the reference. After that
 * beforeRoll runs ahead of the player's roll and afterRoll once the dice are known.
 */
#include "match/controller/side_bets.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "popups/tutorial/tutorial.h"

namespace bg {

Ref<SideBets> SideBets::start(const Setup& setup) {
  // A missing level counts as 0 and so as a beginner; level 6 is still too low, and 7 passes.
  const bool isBeginner = Globals->xpLevel.value_or(0) < IGB_MIN_LEVEL ||
                          StaticConfig->isUserFirstMatch() ||
                          Tutorial::INSTANCE->shouldShow(Tutorial::GAME, Tutorial::ROLL_DICE_BTN);
  if (Environment::isPhone() || isBeginner || !isEnabled()) return nullptr;
  const auto bets = make<SideBets>(setup);
  bets->checkServerEventsEnabling();
  return bets;
}

void SideBets::beforeRoll(const BoardAnalyzer& analyzer, const BackGammonBoard& board,
                          PlayerColor mine) {
  // The flag is cleared as it is read, so the position is examined from the second call on.
  if (std::exchange(isFirstTurn_, false)) {
    checkForServerEvents();
  } else {
    checkPosition(analyzer, board, mine);
  }
  logic().countRolls();
}

void SideBets::checkPosition(const BoardAnalyzer& analyzer, const BackGammonBoard& board,
                             PlayerColor mine) {
  const bool isWhite = mine.isWhite();
  if (!board.getBar(mine)->isEmpty()) {
    const VectorCell open = analyzer.getPossibleCellsFromBar(isWhite);
    if (open) logic().checkForBarEvents(open.size());
  }
  // The checks go in order of priority: an event started from the bar rules out the double event,
  // and either of them rules out the last pieces.
  if (!isEventActive()) logic().checkForDoubleEvent();
  if (isEventActive()) return;
  const std::int32_t atHome = analyzer.getHomePiecesCount(isWhite);
  const std::int32_t opAtHome = analyzer.getHomePiecesCount(!isWhite);
  if ((atHome == 3 || atHome == 4) && (opAtHome == 1 || opAtHome == 2)) {
    logic().checkForLastPiecesEvents(analyzer.getLastPiecePosition(isWhite));
  }
}

// Needs the current move to hold its dice already, so it must not run before the throw.
void SideBets::afterRoll(const BackGammonBoard& board, PlayerColor mine) {
  const Dices dices = board.currBgMove()->dices;
  logic().checkDices(dices, board.canMoveFromBar(mine));
  logic().checkDicesForDouble(dices);
}

}  // namespace bg

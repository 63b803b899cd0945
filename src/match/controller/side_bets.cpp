#include "match/controller/side_bets.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "popups/tutorial/tutorial.h"

namespace bg {

Ref<SideBets> SideBets::start(const Setup& setup) {
  const bool isBeginner = Globals->xpLevel.value_or(0) < IGB_MIN_LEVEL ||
                          StaticConfig->isUserFirstMatch() ||
                          Tutorial::INSTANCE->shouldShow(Tutorial::GAME, Tutorial::ROLL_DICE_BTN);
  if (Environment::isPhone() || isBeginner || !*maker) return nullptr;
  const Ref<SideBets> bets = (*maker)(setup);
  if (bets) bets->checkServerEventsEnabling();
  return bets;
}

void SideBets::beforeRoll(const BoardAnalyzer& analyzer, const BackGammonBoard& logic,
                          PlayerColor mine) {
  if (std::exchange(isFirstTurn_, false)) {
    checkForServerEvents();
  } else {
    checkPosition(analyzer, logic, mine);
  }
  countRolls();
}

void SideBets::checkPosition(const BoardAnalyzer& analyzer, const BackGammonBoard& logic,
                             PlayerColor mine) {
  const bool isWhite = mine.isWhite();
  if (!logic.getBar(mine)->isEmpty()) checkForBarEvents(analyzer.getPossibleCellsFromBar(isWhite));
  if (!isEventActive() && isDoubleEventEnabled()) checkForDoubleEvent();
  if (isEventActive()) return;
  const std::int32_t atHome = analyzer.getHomePiecesCount(isWhite);
  const std::int32_t opAtHome = analyzer.getHomePiecesCount(!isWhite);
  if ((atHome == 3 || atHome == 4) && (opAtHome == 1 || opAtHome == 2)) {
    checkForLastPiecesEvents(analyzer.getLastPiecePosition(isWhite));
  }
}

void SideBets::afterRoll(const BackGammonBoard& logic, PlayerColor mine) {
  const Dices dices = logic.currBgMove()->dices;
  if (isEventActive()) checkDices(dices, logic.canMoveFromBar(mine));
  checkDicesForDouble(dices);
}

}  // namespace bg

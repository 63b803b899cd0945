/*
 * Derives the pieces left from those taken off, clamped to between none and the full set.
 */
#include "tournaments/data/tournament_notification.h"

#include "rules/back_gammon_board.h"

#include <algorithm>

namespace bg {

std::int32_t TournamentNotification::parameters() const {
  constexpr std::int32_t ALL = BackGammonBoard::NUM_OF_PIECES;
  return ALL - std::clamp(piecesOff, 0, ALL);
}

}  // namespace bg

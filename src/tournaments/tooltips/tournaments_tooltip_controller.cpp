/*
 * Listens for turns only between JOIN and LEAVE, and at an opponent's turn raises the request for
 * the timer tooltip while its setting is still due.
 */
#include "tournaments/tooltips/tournaments_tooltip_controller.h"

#include "app/edition/globals.h"
#include "config/static_config.h"
#include "match/screen/features/game_tournament.h"
#include "model/match/game_event.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/tooltips/tournament_tooltip.h"

namespace bg {

void TournamentsTooltipController::postConstruct() {
  // JOIN and LEAVE use copies of this one listener, so that `unlisten` can find what `listen`
  // added.
  const EventDispatcher::Listener onTurn{this, &TournamentsTooltipController::turnBegan};
  const auto joined = [this, onTurn] { dispatcher_->listen(GameEvent::USER_TURN, onTurn); };
  dispatcher_->listen(TournamentEvent::JOIN, {this, joined});
  dispatcher_->listen(
      TournamentEvent::LEAVE,
      {this, [this, onTurn] { dispatcher_->unlisten(GameEvent::USER_TURN, onTurn); }});
}

void TournamentsTooltipController::turnBegan(const GameEvent& event) {
  // The event carries the id of the user whose turn it is; the player's own turn asks for nothing.
  if (event.data == Value(Globals->userId)) return;
  if (!TournamentTooltip::isDue(StaticConfig->config->tournamentTimerPopup)) return;
  TournamentEvent::raise(GameTournament::SHOW_TIMER_TOOLTIP);
}

}  // namespace bg

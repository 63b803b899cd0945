/*
 * Builds the leave question and turns its three buttons into two outcomes. Close and continue take
 * the popup away and change nothing else, as BLOCK_UI does; leave takes it away first and then
 * raises one event, chosen by where the player is.
 */
#include "tournaments/popups/tournament_leave_popup.h"

#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "model/match/game_event.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"

namespace bg {

TournamentLeavePopup::TournamentLeavePopup()
    : TournamentPopup(assets()->newTournamentLeavePopup()) {}

void TournamentLeavePopup::postConstruct() {
  addButton("close_btn", "TournamentLeavePopup.closeBtn");
  addButton("leave_btn", "TournamentLeavePopup.leaveBtn");
  addButton("continue_btn", "TournamentLeavePopup.continueBtn");
}

void TournamentLeaveMediator::bind() {
  const Controls::Listener close{popup, &Popup::removeMyself};
  bindings.onDispatcher(TournamentEvent::BLOCK_UI, close);
  onTap(popup->closeBtn(), close);
  onTap(popup->continueBtn(), close);
  onTap(popup->leaveBtn(), {this, &TournamentLeaveMediator::leave});
}

/// At the bracket there is nothing to resign, even when a match was announced.
void TournamentLeaveMediator::leave() {
  // The temporary Ref holds the popup during its own removal, because `removed` sets the
  // mediator's `popup` to null.
  Ref(popup)->removeMyself();
  const bool isPlaying = Inject<TournamentsController>()->isInTournamentMatch() &&
                         Screens::currentStateIs(Screens::GAME);
  TournamentEvent::raise(isPlaying ? MatchEvent::MATCH_LEAVE : TournamentEvent::LEAVE);
}

}  // namespace bg

/*
 * Gives both buttons of the popup the same handler, so playing again also begins by leaving the
 * tournament.
 */
#include "tournaments/popups/tournament_lost_popup.h"

#include "app/services/factory.h"
#include "tournaments/flow/tournament_event.h"

namespace bg {

TournamentLostPopup::TournamentLostPopup() : TournamentPopup(assets()->newTournamentLostPopup()) {}

void TournamentLostPopup::postConstruct() {
  addButton("close_btn", "TournamentLostPopup.closeBtn");
  addButton("play_again_btn", "TournamentLostPopup.playAgainBtn");
}

void TournamentLostMediator::bind() {
  onTap(popup->closeBtn(), {this, &TournamentLostMediator::leave});
  onTap(popup->playAgainBtn(), {this, &TournamentLostMediator::leave});
}

void TournamentLostMediator::leave() {
  // Removal clears `popup` through `removed`, so a second reference holds the object until the
  // call returns.
  Ref(popup)->removeMyself();
  TournamentEvent::raise(TournamentEvent::LEAVE);
}

}  // namespace bg

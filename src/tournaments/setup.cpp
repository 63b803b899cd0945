/*
 * Connects the tournaments to the rest of the app in one call. It starts the components, mediators
 * among them, then adds the two screens and hands the lobby and the game screen the objects
 * through which they reach the tournaments.
 */
#include "tournaments/setup.h"

#include "app/screens/screens.h"
#include "lobby/features/lobby_tournaments.h"
#include "match/screen/features/game_features.h"
#include "tournaments/bracket/state_tournament_tree.h"
#include "tournaments/bracket/state_tournament_tree_mediator.h"
#include "tournaments/bracket/tournament_tree_sound_conroller.h"
#include "tournaments/flow/tournament_game_link.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/hub/signalr_service.h"
#include "tournaments/lobby/state_tournament_lobby.h"
#include "tournaments/popups/tournament_leave_popup.h"
#include "tournaments/popups/tournament_lost_popup.h"
#include "tournaments/popups/tournament_won_popup.h"
#include "tournaments/tooltips/tournaments_tooltip_controller.h"

namespace bg::TournamentsSetup {

namespace {

// Has no state of its own: the answer comes from a static method and is asked for afresh at each
// call.
class LobbyLink final : public LobbyTournaments {
 public:
  bool isTournamentsEnabled() override { return TournamentsController::isTournamentsEnabled(); }
};

}  // namespace

void start() {
  World::current().components().start({
      {make<StateTournamentTreeMediator>()},
      {make<TournamentLeaveMediator>()},
      {make<TournamentLostMediator>()},
      {make<TournamentsController>()},
      {make<TournamentWonPopupMediator>()},
      {make<TournamentTreeSoundConroller>()},
      {make<TournamentsTooltipController>()},
      {make<SignalRService>()},
  });
  // Screens are given as factories, so none is built here; each call of a factory makes a new
  // screen.
  Screens::add({Screens::TOURNAMENT_LOBBY, "", [] { return make<StateTournamentLobby>(); }});
  Screens::add({Screens::TOURNAMENT_TREE, "", [] { return make<StateTournamentTree>(); }});
  LobbyTournaments::setInstance(make<LobbyLink>());
  GameFeatures->tournament = make<TournamentGameLink>();
}

}  // namespace bg::TournamentsSetup

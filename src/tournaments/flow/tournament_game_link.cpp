/*
 * Connects the game screen to the running tournament. Questions and turns are passed on to the
 * injected controller, and nothing is cached here, so each answer reflects the controller's state
 * at the time of the call. The popups are the tournament's own, and showResult acts only on the
 * kind that newEndGamePopup makes.
 */
#include "tournaments/flow/tournament_game_link.h"

#include "app/edition/environment.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/popups/tournament_end_game_popup.h"
#include "tournaments/popups/tournament_leave_popup.h"
#include "tournaments/tooltips/tournament_timer_tutorial.h"

namespace bg {

bool TournamentGameLink::tournamentIsRunning() const {
  return tournaments_->tournamentIsRunning();
}

Ref<TournamentLocation> TournamentGameLink::currentTournamentLocation() const {
  const Ref<TournamentLocationModel> model = tournaments_->currentTournamentLocation();
  // The model also holds the bracket; only its location is handed out.
  return model ? model->level : nullptr;
}

std::optional<GameTournament::Match> TournamentGameLink::currentMatch() const {
  const std::optional<TournamentMatch> held = tournaments_->currentMatch();
  if (!held) return std::nullopt;
  const Ref<TournamentData> data = tournaments_->currentTournamentData();
  // The constructor of TournamentMatch puts the own user first, so the second place is the
  // opponent. If that player is not in the data, the name and the picture address are empty.
  const TournamentPlayer* opponent = data->getPlayerByID(held->players[1]);
  return Match{.secondsPerMove = currentTournamentLocation()->secondsPerMove,
               .timer = held->timer,
               .opponentName = opponent != nullptr ? opponent->name : "",
               .opponentAvatarUrl = data->avatarOf(held->players[1])};
}

void TournamentGameLink::setUserTurn(std::int32_t userId, std::int32_t collectedPieces) {
  tournaments_->setUserTurn(userId, collectedPieces);
}

void TournamentGameLink::showTimerTooltip(const Ref<TextField>& matchTimer) {
  using Form = TournamentTimerTutorial::Form;
  // The form follows the device: a side bar on phones, a top bar elsewhere.
  TournamentTimerTutorial::show(matchTimer, Environment::isPhone() ? Form::SideBar : Form::TopBar);
}

Ref<Popup> TournamentGameLink::newLeavePopup() {
  return make<TournamentLeavePopup>();
}

// The match-over argument has no name because this popup is built from the outcome and the close
// callback alone.
Ref<Popup> TournamentGameLink::newEndGamePopup(bool isWin, const ContainerMatchOver&,
                                               const Callback<>& onClose) {
  return make<TournamentEndGamePopup>(isWin, onClose);
}

void TournamentGameLink::showResult(const Ref<Popup>& popup, std::int32_t winType) {
  // The cast gives null for any other popup, which is then left alone.
  if (const auto result = popup.as<TournamentEndGamePopup>()) result->showResult(winType);
}

}  // namespace bg

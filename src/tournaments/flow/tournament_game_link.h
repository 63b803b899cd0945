/*
 * Implements the GameTournament interface on top of the tournaments controller, which is its only
 * member.
 */
#pragma once

#include "match/screen/features/game_tournament.h"
#include "runtime/inject/inject.h"

namespace bg {

class TournamentsController;

/// Answers the game screen's questions about the tournament, and makes its tournament popups.
class TournamentGameLink final : public GameTournament {
 public:
  bool tournamentIsRunning() const override;
  // Null while the controller has no current location.
  Ref<TournamentLocation> currentTournamentLocation() const override;
  // Empty while no match is held. Otherwise it joins the location's seconds per move, the match
  // timer and the opponent's details.
  std::optional<Match> currentMatch() const override;

  void setUserTurn(std::int32_t userId, std::int32_t collectedPieces) override;
  void showTimerTooltip(const Ref<TextField>& matchTimer) override;

  Ref<Popup> newLeavePopup() override;
  Ref<Popup> newEndGamePopup(bool isWin, const ContainerMatchOver& opponent,
                             const Callback<>& onClose) override;
  // Has no effect on a popup other than the tournament's end-of-game one.
  void showResult(const Ref<Popup>& popup, std::int32_t winType) override;

 private:
  Inject<TournamentsController> tournaments_;
};

}  // namespace bg

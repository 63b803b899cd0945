#pragma once

#include "config/locations/tournament_location.h"
#include "popups/popup.h"
#include "protocol/records.h"

#include <optional>

namespace bg {

/// What the game screen needs of the tournaments. By default no tournament is running.
class GameTournament : public Object {
 public:
  /// Raised on the shared dispatcher: the game view is to call `showTimerTooltip`.
  static constexpr const char* SHOW_TIMER_TOOLTIP = "TournamentEventShowTimerTooltip";

  struct Match {
    std::int32_t secondsPerMove = 0;
    std::int32_t timer = 0;  ///< each player's seconds for the whole match; 0: no match clock
    Text opponentName;
    Text opponentAvatarUrl;
  };

  virtual bool tournamentIsRunning() const { return false; }
  /// Null outside a tournament.
  virtual Ref<TournamentLocation> currentTournamentLocation() const { return nullptr; }
  /// The tournament match being played.
  virtual std::optional<Match> currentMatch() const { return std::nullopt; }
  bool hasMatchClock() const { return currentMatch().value_or(Match{}).timer > 0; }

  /// Reports a turn start: the user on turn, and how many pieces that user has borne off.
  virtual void setUserTurn(std::int32_t /*userId*/, std::int32_t /*collectedPieces*/) {}
  /// Points the one-time tip at the player's match clock.
  virtual void showTimerTooltip(const Ref<TextField>& /*matchTimer*/) {}

  virtual Ref<Popup> newLeavePopup() { return nullptr; }
  virtual Ref<Popup> newEndGamePopup(bool /*isWin*/, const ContainerMatchOver& /*opponent*/,
                                     const Callback<>& /*onClose*/) {
    return nullptr;
  }
  /// No effect unless the popup came from `newEndGamePopup`.
  virtual void showResult(const Ref<Popup>&, std::int32_t /*winType*/) {}
};

}  // namespace bg

#pragma once

#include "tournaments/tooltips/tournament_tooltip.h"

namespace bg {

/// Invites the player to join a tournament. It points down at the lobby's tournaments button.
class TutorialTournamentTooltip final : public TournamentTooltip {
 public:
  /// Shows it if it is due, and if the lobby has the button and the edition the art.
  static void tryShow(const Ref<DisplayObject>& tournamentsButton);

  TutorialTournamentTooltip(const Ref<Container>& art, const Ref<DisplayObject>& pivot);

 private:
  void markShown() override;
  Point placeFor(const Rect& pivot) const override;
};

}  // namespace bg

#pragma once

#include "tournaments/tooltips/tournament_tooltip.h"

namespace bg {

/// Explains the match clock, once for each player.
class TournamentTimerTutorial final : public TournamentTooltip {
 public:
  enum class Form { TopBar, SideBar };

  /// No effect in an edition without the art.
  static void show(const Ref<DisplayObject>& matchClock, Form form);

  TournamentTimerTutorial(const Ref<Container>& art, const Ref<DisplayObject>& pivot, Form form);

 private:
  void markShown() override;
  Point placeFor(const Rect& pivot) const override;

  const Form form_;
};

}  // namespace bg

#pragma once

#include "tournaments/popups/tournament_popup.h"

namespace bg {

/// Tells the player that the tournament is lost.
class TournamentLostPopup final : public TournamentPopup {
 public:
  TournamentLostPopup();
  void postConstruct() override;

  Ref<Button> closeBtn() const { return ui.get<Button>("close_btn"); }
  Ref<Button> playAgainBtn() const { return ui.get<Button>("play_again_btn"); }
};

/// Both buttons lead to the tournament lobby.
class TournamentLostMediator final : public TournamentPopupMediator<TournamentLostPopup> {
  void bind() override;
  void leave();
};

}  // namespace bg

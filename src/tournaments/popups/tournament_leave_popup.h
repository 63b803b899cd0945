#pragma once

#include "tournaments/popups/tournament_popup.h"

namespace bg {

/// Asks before the player leaves a tournament, at the bracket or in a match.
class TournamentLeavePopup final : public TournamentPopup {
 public:
  TournamentLeavePopup();
  void postConstruct() override;

  Ref<Button> closeBtn() const { return ui.get<Button>("close_btn"); }
  Ref<Button> leaveBtn() const { return ui.get<Button>("leave_btn"); }
  Ref<Button> continueBtn() const { return ui.get<Button>("continue_btn"); }
};

/// Leaving in a match resigns it. The popup closes by itself when a match is announced.
class TournamentLeaveMediator final : public TournamentPopupMediator<TournamentLeavePopup> {
  void bind() override;
  void leave();
};

}  // namespace bg

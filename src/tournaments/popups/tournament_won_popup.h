/*
 * Holds the winner's popup and the mediator that acts on its buttons. The popup offers its parts
 * by name and plays the coins; what follows a tap, and when the popup goes, is decided in the
 * mediator.
 */
#pragma once

#include "tournaments/popups/tournament_popup.h"

namespace bg {

/// Shows the winner of a tournament the prize.
class TournamentWonPopup final : public TournamentPopup {
 public:
  // These names must match the children of the art, since `ui` finds them by name.
  static constexpr const char* BACKGROUND_NAME = "background";
  static constexpr const char* LABEL_AMOUNT_NAME = "label";
  static constexpr const char* WINNER_PROFILE_NAME = "winner_profile_image";
  static constexpr const char* COLLECT_BUTTON_NAME = "collect_btn";
  static constexpr const char* BRAG_BUTTON_NAME = "brag_btn";

  TournamentWonPopup();
  void postConstruct() override;

  Ref<DisplayObject> background() const { return ui.get<DisplayObject>(BACKGROUND_NAME); }
  Ref<Button> collectButton() const { return ui.get<Button>(COLLECT_BUTTON_NAME); }
  Ref<Button> bragButton() const { return ui.get<Button>(BRAG_BUTTON_NAME); }

  /// The closing itself is left to the callback.
  void showCollectCoinsAnimationAndClose(const Callback<>& onComplete);
};

// One mediator serves successive popups, so `bind` sets `backgroundPlace_` anew for each.
class TournamentWonPopupMediator final : public TournamentPopupMediator<TournamentWonPopup> {
  void bind() override;
  void coverPort();
  void brag();
  void collectAndLeave();
  void leave();

  Point backgroundPlace_;  ///< as drawn
};

}  // namespace bg

#pragma once

#include "bonuses/side_bets/in_game_betting_state.h"

namespace bg {

class Button;
class InGameBettingLuckyButton;
class InGameBettingOfferPopup;
class InGameBettingResultPopup;
class PopupManager;

/// The views of one match's side bets, which stand around the Roll button. It raises the player's
/// answers, ACCEPT_BETTING and CANCEL_BETTING.
class InGameBettingPopupController final : public EventDispatcher {
 public:
  InGameBettingPopupController(const Ref<PopupManager>& popups, const Ref<Button>& rollBtn);
  ~InGameBettingPopupController() override;

  /// Offers an event. With the skip setting on, its popup opens at once.
  void showLuckyButton(const Ref<InGameBettingState>& state);
  void hideLuckyButton();
  /// Leaves the Roll button as it is.
  void closeOfferPopup();
  void showWinPopup(const InGameBettingState& state);
  void showLosePopup();
  void dispose();

 private:
  void showOfferPopup();
  void backToRollButton();
  void answer(const char* type);
  void showNotEnoughCoins();
  void showResult(const Ref<InGameBettingResultPopup>& popup);
  double centreX() const;

  const Ref<PopupManager> popups_;
  const Ref<Button> rollBtn_;
  const Ref<InGameBettingLuckyButton> luckyButton_;
  Ref<InGameBettingOfferPopup> offer_;
  Ref<InGameBettingResultPopup> result_;
  Ref<InGameBettingState> state_;  // the event on offer
};

}  // namespace bg

#pragma once

#include "bonuses/side_bets/in_game_betting_logic.h"

namespace bg {

class Button;
class InGameBettingPopupController;
class OneReply;
class PopupManager;

/// The side bets of one match: small wagers on the player's own coming roll. The client judges the
/// dice and reports the outcome; the game server settles the coins and pushes the balance.
class InGameBetting : public Object {
 public:
  struct Setup {
    Ref<PopupManager> popups;
    Ref<Button> rollBtn;
    Callback<> onFinish;  ///< the player has answered an offer: the dice are to roll
  };

  /// Whether the configuration enables any event.
  static bool isEnabled();
  explicit InGameBetting(const Setup& setup);
  ~InGameBetting() override;

  /// Draws the event of the first own turn, and asks the server whether it may be offered.
  void checkServerEventsEnabling();
  /// Offers the drawn event, unless the server has refused it.
  void checkForServerEvents();
  /// Offers the other events, and judges the roll.
  InGameBettingLogic& logic() const { return *logic_; }

  bool isEventActive() const { return logic_->isActiveEvent(); }
  bool isEventAccepted() const { return logic_->isAcceptedEvent(); }
  void showLuckyButton(bool shown);
  /// Takes the offer off the board. Its event stays active, and the Roll button hidden.
  void closeOffer();
  /// Declines the offer, for a roll that has already started.
  void cancelBetting() { logic_->deactivate(); }
  void dispose();

 private:
  void processInGameBettingEvent(const InGameBettingEvent& judged);

  const Ref<InGameBettingPopupController> views_;
  const Ref<InGameBettingLogic> logic_;
  Text drawnEvent_;  // null when there is none
  Ref<OneReply> permission_;
};

}  // namespace bg

#pragma once

#include "popups/game_screen.h"
#include "popups/popup.h"
#include "protocol/records.h"

namespace bg {

class GameScorePanel;

/// The result of an ordinary match. It first shows only who won; `showResult` adds the amounts and
/// the buttons, which react half a second later. If no result comes in time, the close button
/// appears alone. It never closes itself: whatever the game screen shows next replaces it.
class EndGamePopup final : public Popup {
 public:
  /// `opPlayer` is the opponent's match-over record.
  EndGamePopup(const Ref<GameScreen>& game, bool isWin, const ContainerMatchOver& opPlayer,
               Callback<> onClose);
  void init() override;

  // All of these need the popup to be showing.

  /// The player's wins and the opponent's.
  void setScore(const List<std::int32_t>& scores);
  /// `winType` is 1 (single), 2 (gammon) or 3 (backgammon). `delta` is the change of the balance
  /// before the tip, `currentTokens` the balance after the match.
  void showResult(std::int32_t winType, std::int32_t bet, std::int32_t delta,
                  std::int32_t dealerTip, std::int32_t currentTokens, bool isDon);
  void opponentOfferRematch();
  void opponentLeft();
  bool didOpponentOfferRematch() const { return opponentOfferRematch_; }
  bool didOpponentLeave() const { return opponentLeft_; }
  /// The rematch that the player wanted was not offered: the player can try again.
  void rematchNotOffered();

  static void playCueSound(bool isWin);
  void dispose() override;

 private:
  /// The amounts of the result, as reals: sums of the server's numbers may not fit into 32 bits.
  struct Amounts {
    double bet = 0;
    double delta = 0;
    double dealerTip = 0;
    double prevTokens = 0;
    double currentTokens = 0;
  };

  void ignoreEarlyTaps();
  void showWinType(std::int32_t winType);
  void registerWinPost(std::int32_t winType) const;
  void showTutorials();
  void settleBot() const;

  void countAmount(double from, double to, void (EndGamePopup::*then)());
  void showAmount(std::int32_t amount);
  void showTip();
  void showOutcome();
  void showReason();
  void showStatus(const Text& status);
  void showCloseButton();
  void checkDoubleOrNothing();
  void showDoubleButton();

  void rematch();
  void playNewOpponent();
  void playDoubleOrNothing();
  void close();

  const Weak<GameScreen> game_;
  const bool isWin_;
  const ContainerMatchOver opPlayer_;
  const Callback<> onClose_;
  Ref<GameScorePanel> scorePanel_;  // null when the art has none
  Amounts amounts_;
  bool isDon_ = false;
  bool opponentLeft_ = false;
  bool opponentOfferRematch_ = false;
};

}  // namespace bg

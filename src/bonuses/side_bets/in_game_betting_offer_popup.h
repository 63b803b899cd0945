#pragma once

#include "app/widgets/controls.h"
#include "bonuses/side_bets/in_game_betting_state.h"

namespace bg {

/// Asks whether the player bets on the coming roll, and names the stake and the prize.
class InGameBettingOfferPopup final : public Container, public IDisposable {
 public:
  struct Answers {
    Callback<> onAccept;
    Callback<> onCancel;  ///< "Just Roll"
    Callback<> onClose;   ///< the offer stays open to the player
    Callback<> onNotEnoughCoins;
  };
  InGameBettingOfferPopup(const InGameBettingState& state, Answers answers);
  void dispose() override;

 private:
  void setTicked(bool isTicked);
  void toggleBox();
  void betAndRoll();
  void justRoll();
  void close();

  const std::int32_t betValue_;
  const Answers answers_;
  Controls ui;
  bool isTicked_ = false;
};

}  // namespace bg

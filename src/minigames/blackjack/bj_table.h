#pragma once

#include "minigames/blackjack/bj_hand.h"

namespace bg {

/// The three hands of blackjack. It deals the cards that lead from one state to the next.
class BJTable final : public Container, public IDisposable {
 public:
  BJTable();

  void empty();
  /// Calls back when the last card has landed; at once when none moves. A hand's first state has no
  /// previous one.
  void showChange(const std::optional<BJState>& previous, const BJState& state,
                  const Callback<>& onComplete);
  /// Turns the dealer's second card, and deals the further ones.
  void playDealer(const BJState& state, const Callback<>& onComplete);
  void showPlayerPoints(const BJState& state);
  void showDealerPoints(const BJState& state);
  /// The left edge of the player's cards, unless they are split.
  double playersLeft() const { return right_->left(); }
  void dispose() override;

 private:
  void dealFirstCards(const BJState& state, const Callback<>& onComplete);

  const Ref<BJHand> dealer_ = make<BJHand>(Point{0, -49});
  const Ref<BJHand> right_ = make<BJHand>(Point{35, 13});
  // Apart from the longest right hand, and inside the table however long it gets.
  const Ref<BJHand> left_ = make<BJHand>(Point{-55, 13}, 46);
  Pending dealerTurn_;
};

}  // namespace bg

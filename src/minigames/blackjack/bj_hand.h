#pragma once

#include "app/widgets/controls.h"
#include "minigames/blackjack/bj_card.h"

namespace bg {

/// The cards of one hand on the table, under its points. Delays are in seconds; a completion runs
/// when the card has landed.
class BJHand final : public Container, public IDisposable {
 public:
  /// The newest card lands at `end`.
  explicit BJHand(Point end);

  void dealCard(double delay, const BJCardState& face, const Callback<>& onComplete = {});
  void dealHiddenCard(double delay, const Callback<>& onComplete = {});
  /// Turns the last card face up.
  void flipCard(const BJCardState& face);
  /// Moves the last card to another hand.
  void split(BJHand& target);

  enum class Turn { InPlay, Waiting };
  void setPoints(std::int32_t points, std::int32_t lowerPoints = 0, Turn turn = Turn::InPlay);
  /// Removes the cards, also those still to be dealt.
  void empty();
  void dispose() override;

 private:
  void deal(double delay, const Ref<BJCard>& card, const Callback<>& onComplete);
  void take(const Ref<DisplayObject>& card, const Callback<>& onComplete);
  Ref<BJCard> lastCard() const;

  Controls ui;  // of the points
  const Point end_;
  const Ref<Container> cards_ = make<Container>();
};

}  // namespace bg

#pragma once

#include "app/widgets/controls.h"
#include "minigames/blackjack/bj_card.h"

namespace bg {

/// The cards of one hand on the table, under its points. Delays are in seconds; a completion runs
/// when the card has landed.
class BJHand final : public Container, public IDisposable {
 public:
  /// The newest card lands at `end`. The others lie within `maxSpread` to its left.
  explicit BJHand(Point end, double maxSpread = 56);

  void dealCard(double delay, const BJCardState& face, const Callback<>& onComplete = {});
  void dealHiddenCard(double delay, const Callback<>& onComplete = {});
  /// Turns the last card face up.
  void flipCard(const BJCardState& face);
  /// Moves the last card to another hand.
  void split(BJHand& target);

  enum class Turn { InPlay, Waiting };
  void setPoints(std::int32_t points, std::int32_t lowerPoints = 0, Turn turn = Turn::InPlay);
  /// The left edge of the cards, of which there are some.
  double left() const { return cards_->at(0)->x(); }
  /// Removes the cards, also those still to be dealt.
  void empty();
  void dispose() override;

 private:
  void deal(double delay, const Ref<BJCard>& card, const Callback<>& onComplete);
  void take(const Ref<DisplayObject>& card, const Callback<>& onComplete);
  Ref<BJCard> lastCard() const;

  Controls ui;  // of the points
  const Point end_;
  const double maxSpread_;
  const Ref<Container> cards_ = make<Container>();
};

}  // namespace bg

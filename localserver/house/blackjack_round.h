#pragma once

#include "runtime/data/record.h"

#include <cstdint>
#include <functional>

namespace bg::local {

/// Cards are numbered from 0 to 51: 13 × (suit - 1) + rank - 1, with the ace as rank 1.
struct BlackjackHand {
  List<std::int32_t> cards = List<std::int32_t>::make();
  std::int32_t bet = 0;

  /// The points of the hand, with an ace as 11 where that does not pass 21.
  std::int32_t points() const;
  /// Whether an ace counts as 11.
  bool isSoft() const;
};
FIELDS(BlackjackHand, cards, bet)

/// One round of blackjack. The dealer looks for a blackjack at once and hits a soft 17; a blackjack
/// pays 3 to 2. Two cards of one value may be split once, and a hand that is not split may be
/// doubled. A hand stands by itself on 21. The caller checks that a move is allowed.
struct BlackjackRound {
  using Shoe = std::function<std::int32_t()>;
  enum class Result { None, Win, Tie, Lose, Blackjack };

  static BlackjackRound deal(std::int32_t bet, const Shoe& shoe);

  bool isSplit() const { return left.cards.size() > 0; }
  bool canSplit() const;
  bool canDouble() const { return isOpen && !isSplit(); }
  const BlackjackHand& active() const { return isLeftActive ? left : right; }

  void hit(const Shoe& shoe);
  void stand(const Shoe& shoe);
  void doubleDown(const Shoe& shoe);
  void split(const Shoe& shoe);

  Result resultOf(const BlackjackHand& hand) const;
  /// What the hand brings back, its bet included.
  std::int64_t returnOf(const BlackjackHand& hand) const;

  BlackjackHand dealer;
  BlackjackHand right;
  BlackjackHand left;
  bool isLeftActive = false;
  bool isOpen = false;
};
FIELDS(BlackjackRound, dealer, right, left, isLeftActive, isOpen)

}  // namespace bg::local

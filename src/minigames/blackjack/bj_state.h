#pragma once

#include "runtime/data/record.h"

#include <cstdint>
#include <optional>

namespace bg {

struct BJCardState {
  Text rank;              ///< "Ace", "Two", ... "King"
  std::int32_t suit = 0;  ///< 1 to 4

  /// The rank from 1 for the ace to 13 for the king; 0 for an unknown one.
  std::int32_t rankValue() const;
};
FIELDS(BJCardState, rank, suit)

/// The dealer has only cards and points.
struct BJHandState {
  List<BJCardState> cards;
  Text result;
  std::int32_t bet = 0;
  std::int32_t points = 0;
  std::int32_t lower_points = 0;  ///< with an ace as 1; 0 when there is no second count
};
FIELDS(BJHandState, cards, result, bet, points, lower_points)

/// A hand of blackjack, as the server tells it after each move.
struct BJState {
  /// Reads a reply; nothing for one that is no state, or whose cards or results cannot be shown.
  static std::optional<BJState> from(const Value& reply);

  double totalBet() const { return static_cast<double>(right.bet) + left.bet; }
  std::size_t playerCardCount() const { return right.cards.size() + left.cards.size(); }

  bool isEnded = false;
  bool canSplit = false;
  bool isSplit = false;
  Text activeHand;     ///< "right" or "left"
  BJHandState dealer;  ///< only the first card until the hand is ended
  BJHandState right;
  BJHandState left;
};

}  // namespace bg

/*
 * Animates the way from one BJState to the next by spreading cards over the three hands with
 * growing delays. showChange() deals the first cards or those that the previous state lacked, and
 * playDealer() reveals the dealer's hand at the end. The code relies on the card counts that
 * BJState::from() has checked. empty() stops everything pending and readies the table for a new
 * hand.
 */
#include "minigames/blackjack/bj_table.h"

#include <utility>
#include <vector>

namespace bg {

namespace {
constexpr double CARD_SECONDS = 0.4;
constexpr double HIDDEN_CARD_DELAY = 1;
}  // namespace

BJTable::BJTable() {
  for (const Ref<BJHand>& hand : {dealer_, right_, left_}) add(hand);
}

void BJTable::empty() {
  // Otherwise the completion of a dealer's turn could still run after the table was cleared.
  dealerTurn_.cancel();
  for (const Ref<BJHand>& hand : {dealer_, right_, left_}) hand->empty();
  left_->setVisible(false);
}

/// After a lost reply a state may be several cards ahead; all of them are dealt.
void BJTable::showChange(const std::optional<BJState>& previous, const BJState& state,
                         const Callback<>& onComplete) {
  if (!previous) return dealFirstCards(state, onComplete);
  const bool isJustSplit = state.isSplit && !previous->isSplit;
  std::vector<std::pair<Ref<BJHand>, BJCardState>> deals;
  const auto addNew = [&](const Ref<BJHand>& hand, const BJHandState& was, const BJHandState& is) {
    // After a split each hand keeps one of the two old cards, so dealing starts at index 1 for
    // both. The old counts, 2 and 0, would skip a card on the right and deal the moved one again
    // on the left.
    for (std::size_t i = isJustSplit ? 1 : was.cards.size(); i < is.cards.size(); ++i) {
      deals.emplace_back(hand, is.cards[i]);
    }
  };
  addNew(right_, previous->right, state.right);
  addNew(left_, previous->left, state.left);
  if (deals.empty()) return onComplete();

  double delay = 0;
  if (isJustSplit) {
    left_->setVisible(true);
    right_->split(*left_);
    // The new cards wait until the split card has slid across.
    delay = CARD_SECONDS;
  } else {
    showPlayerPoints(state);
  }
  for (const auto& deal : deals) {
    // The loop variable is a reference into the vector, so comparing addresses finds the last
    // deal, and onComplete runs once.
    deal.first->dealCard(delay, deal.second, &deal == &deals.back() ? onComplete : Callback<>());
    delay += CARD_SECONDS;
  }
}

void BJTable::dealFirstCards(const BJState& state, const Callback<>& onComplete) {
  right_->dealCard(0, state.right.cards[0]);
  dealer_->dealCard(CARD_SECONDS, state.dealer.cards[0]);
  right_->dealCard(2 * CARD_SECONDS, state.right.cards[1]);
  // The cards start at 0, 0.4, 0.8 and 1 second, so the hidden one lands last and reports the end.
  dealer_->dealHiddenCard(HIDDEN_CARD_DELAY, onComplete);
}

void BJTable::playDealer(const BJState& state, const Callback<>& onComplete) {
  const List<BJCardState>& cards = state.dealer.cards;
  // flipCard() acts on the last card, which is the hidden one as long as no further card has been
  // added.
  dealer_->flipCard(cards[1]);
  for (std::size_t i = 2; i < cards.size(); ++i) {
    dealer_->dealCard(CARD_SECONDS * static_cast<double>(i), cards[i]);
  }
  // Timed separately because with two cards none is dealt. With three, the last starts at 0.8 and
  // lands at 1.2 seconds, which is 3 * 0.4.
  dealerTurn_ = callLater(CARD_SECONDS * static_cast<double>(cards.size()), onComplete);
}

void BJTable::showPlayerPoints(const BJState& state) {
  const auto turnOf = [&](const char* hand) {
    return state.activeHand == hand ? BJHand::Turn::InPlay : BJHand::Turn::Waiting;
  };
  right_->setPoints(state.right.points, state.right.lower_points, turnOf("right"));
  left_->setPoints(state.left.points, state.left.lower_points, turnOf("left"));
}

void BJTable::showDealerPoints(const BJState& state) {
  dealer_->setPoints(state.dealer.points);
}

void BJTable::dispose() {
  empty();
}

}  // namespace bg

/*
 * Carries one blackjack round from the deal to the payout, taking each card from the shoe that the
 * caller passes in. The right hand is played first and, after a split, the left one. A hand that
 * is finished goes through stand, which either passes the turn on or closes the round and lets the
 * dealer draw. Results are worked out from the cards on request and stay None while the round is
 * open.
 */
#include "localserver/house/blackjack_round.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t BEST = 21;
constexpr std::int32_t DEALER_STANDS = 17;
constexpr std::int32_t ACE_EXTRA = 10;

std::int32_t pointsOf(std::int32_t card) {
  // Card 25 has rank 25 % 13 + 1 = 13 and counts 10; card 13 has rank 1, an ace.
  return std::min(card % 13 + 1, 10);
}

std::int32_t hardPoints(const BlackjackHand& hand) {
  std::int32_t points = 0;
  for (const std::int32_t card : hand.cards) points += pointsOf(card);
  return points;
}

bool isNatural(const BlackjackHand& hand) {
  return hand.cards.size() == 2 && hand.points() == BEST;
}

bool mustDraw(const BlackjackHand& dealer) {
  return dealer.points() < DEALER_STANDS || (dealer.points() == DEALER_STANDS && dealer.isSoft());
}

}  // namespace

std::int32_t BlackjackHand::points() const {
  return hardPoints(*this) + (isSoft() ? ACE_EXTRA : 0);
}

bool BlackjackHand::isSoft() const {
  const auto isAce = [](std::int32_t card) { return pointsOf(card) == 1; };
  // Only one ace can gain the extra 10: ace, ace and 9 are 11 hard points and make 21.
  return std::any_of(cards.begin(), cards.end(), isAce) && hardPoints(*this) + ACE_EXTRA <= BEST;
}

BlackjackRound BlackjackRound::deal(std::int32_t bet, const Shoe& shoe) {
  BlackjackRound round;
  round.right.bet = bet;
  for (BlackjackHand* hand : {&round.right, &round.dealer, &round.right, &round.dealer}) {
    hand->cards.add(shoe());
  }
  // A blackjack on either side closes the round without stand, so the dealer keeps two cards.
  round.isOpen = !isNatural(round.right) && !isNatural(round.dealer);
  return round;
}

bool BlackjackRound::canSplit() const {
  return canDouble() && right.cards.size() == 2 &&
         pointsOf(right.cards[0]) == pointsOf(right.cards[1]);
}

void BlackjackRound::hit(const Shoe& shoe) {
  (isLeftActive ? left : right).cards.add(shoe());
  if (active().points() >= BEST) stand(shoe);
}

void BlackjackRound::stand(const Shoe& shoe) {
  if (isSplit() && !isLeftActive) {
    isLeftActive = true;
    // A left hand that the split has already brought to 21 gets no turn, and the round closes at
    // once.
    if (left.points() < BEST) return;
  }
  isOpen = false;
  const bool areAllBust = right.points() > BEST && (!isSplit() || left.points() > BEST);
  while (!areAllBust && mustDraw(dealer)) dealer.cards.add(shoe());
}

void BlackjackRound::doubleDown(const Shoe& shoe) {
  right.bet *= 2;
  right.cards.add(shoe());
  stand(shoe);
}

void BlackjackRound::split(const Shoe& shoe) {
  const List<std::int32_t> pair = right.cards;
  right.cards = {pair[0], shoe()};
  left = {{pair[1], shoe()}, right.bet};
  if (right.points() == BEST) stand(shoe);
}

BlackjackRound::Result BlackjackRound::resultOf(const BlackjackHand& hand) const {
  if (isOpen || hand.cards.size() == 0) return Result::None;
  // After a split, 21 on two cards is an ordinary win.
  if (isNatural(hand) && !isSplit()) return isNatural(dealer) ? Result::Tie : Result::Blackjack;
  if (hand.points() > BEST) return Result::Lose;
  if (dealer.points() > BEST || hand.points() > dealer.points()) return Result::Win;
  return hand.points() == dealer.points() ? Result::Tie : Result::Lose;
}

std::int64_t BlackjackRound::returnOf(const BlackjackHand& hand) const {
  const std::int64_t bet = hand.bet;
  switch (resultOf(hand)) {
    case Result::Blackjack:
      // The half is rounded down: a bet of 5 brings back 5 + 7 = 12.
      return bet + bet * 3 / 2;
    case Result::Win:
      return 2 * bet;
    case Result::Tie:
      return bet;
    default:
      return 0;
  }
}

}  // namespace bg::local

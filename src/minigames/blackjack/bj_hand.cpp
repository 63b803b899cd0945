/*
 * Lays out one hand and animates its cards. Dealing goes through deal(), which waits out the
 * delay, and then take(), which makes room and slides the card to the end point. A card joins
 * cards_ only in take(), so flipping, splitting and spacing ignore those still waiting.
 */
#include "minigames/blackjack/bj_hand.h"

#include "runtime/art/art.h"
#include "runtime/tween/tween.h"

#include <algorithm>
#include <string>

namespace bg {

namespace {
constexpr Point START{0, -60};
constexpr Point POINTS_FROM_END{8, -11};
constexpr double CARD_GAP = 14;
constexpr double CARD_SLIDE_SECONDS = 0.4;
}  // namespace

BJHand::BJHand(Point end, double maxSpread)
    : ui(Art::create("blackjack_points")), end_(end), maxSpread_(maxSpread) {
  add(cards_);
  add(ui.art());
  ui.art()->moveTo(end + POINTS_FROM_END);
}

void BJHand::dealCard(double delay, const BJCardState& face, const Callback<>& onComplete) {
  const auto card = make<BJCard>();
  card->show(face);
  deal(delay, card, onComplete);
}

void BJHand::dealHiddenCard(double delay, const Callback<>& onComplete) {
  deal(delay, make<BJCard>(), onComplete);
}

void BJHand::deal(double delay, const Ref<BJCard>& card, const Callback<>& onComplete) {
  card->moveTo(START);
  ui.later(delay, {this, [=, this] { take(card, onComplete); }});
}

/// The cards that are there move aside to the left.
void BJHand::take(const Ref<DisplayObject>& card, const Callback<>& onComplete) {
  double behind = static_cast<double>(cards_->size());
  // Four older cards get min(14, 56 / 4) = 14 each; seven get 56 / 7 = 8, so the row never exceeds
  // maxSpread_. The 1.0 avoids a division by zero for the first card.
  const double gap = std::min(CARD_GAP, maxSpread_ / std::max(behind, 1.0));
  for (const Ref<DisplayObject>& old : cards_->children()) {
    // The oldest card comes first and gets the largest distance.
    tween(old, {.x = end_.x - gap * behind--}, CARD_SLIDE_SECONDS);
  }
  cards_->add(card);
  tween(card, {.x = end_.x, .y = end_.y}, CARD_SLIDE_SECONDS, {.complete = onComplete});
}

Ref<BJCard> BJHand::lastCard() const {
  // The hand must hold at least one card.
  return cards_->at(cards_->size() - 1).as<BJCard>();
}

void BJHand::flipCard(const BJCardState& face) {
  lastCard()->flip(face);
}

void BJHand::split(BJHand& target) {
  // The card slides on from where it lies, without a delay or a jump to START.
  target.take(lastCard(), {});
}

void BJHand::setPoints(std::int32_t points, std::int32_t lowerPoints, Turn turn) {
  ui.art().as<Clip>()->stopAt(turn == Turn::InPlay ? 1 : 2);
  // Points 17 with lower points 7 read "17/7".
  const std::string lower = lowerPoints > 0 ? "/" + std::to_string(lowerPoints) : "";
  ui.text("points_txt", std::to_string(points) + lower);
}

void BJHand::empty() {
  dispose();
  setPoints(0);
}

void BJHand::dispose() {
  ui.dispose();
  // Running slides are stopped before the cards leave the hand.
  for (const Ref<DisplayObject>& card : cards_->children()) cancelTweens(card);
  cards_->removeAll();
}

}  // namespace bg

/*
 * Draws a card as one frame of a clip: the faces fill frames 1 to 52, suit by suit, and the back
 * follows.
 */
#include "minigames/blackjack/bj_card.h"

#include "runtime/art/art.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {
constexpr std::int32_t RANKS_PER_SUIT = 13;
constexpr std::int32_t BACK_FRAME = 53;
constexpr double HALF_FLIP_SECONDS = 0.1;
}  // namespace

BJCard::BJCard() : clip_(Art::create("playing_card")) {
  clip_->stopAt(BACK_FRAME);
  clip_->setX(clip_->width() / 2);  // the art is centred on its upper edge
  add(clip_);
}

void BJCard::show(const BJCardState& face) {
  // Suit 2 with rank 5 gives 13 * 1 + 5 = frame 18.
  clip_->stopAt(RANKS_PER_SUIT * (face.suit - 1) + face.rankValue());
}

void BJCard::flip(const BJCardState& face) {
  const auto grow = [this, face] {
    // The frame changes while the width is zero, so the swap is not seen.
    show(face);
    tween(clip_, {.scaleX = 1}, HALF_FLIP_SECONDS, {.ease = ease::linear});
  };
  tween(clip_, {.scaleX = 0}, HALF_FLIP_SECONDS, {.ease = ease::linear, .complete = {this, grow}});
}

}  // namespace bg

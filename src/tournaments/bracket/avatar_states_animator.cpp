/*
 * Drives a seat's clip by its frame labels and shows the player's picture in it. state_ remembers
 * the match state, so that late pictures and repeated updates do not disturb the label on show.
 */
#include "tournaments/bracket/avatar_states_animator.h"

namespace bg {

namespace {

constexpr const char* SEARCHING_LABEL = "#SearchingLoop";
constexpr const char* FOUND = "#Found";
constexpr const char* WON = "#Won";

}  // namespace

AvatarStatesAnimator::AvatarStatesAnimator(const Ref<Clip>& states)
    : Avatar(states, states->child(PLACEHOLDER)->width(), states->child(PLACEHOLDER)->height()),
      animator_(make<LabelAnimator>(states)) {
  placeHolder()->setVisible(false);
  animator_->stop(SEARCHING_LABEL);
}

void AvatarStatesAnimator::load(const Text& url) {
  // The address is stored even when empty, so the sequence A, empty, A loads A twice, while A, A
  // loads it once.
  if (std::exchange(url_, url) != url && !url.empty()) Avatar::load(url);
}

void AvatarStatesAnimator::setContent(const Ref<DisplayObject>& bmp) {
  // A picture that arrives after the seat got its state must not replace that label.
  if (state_.isNull()) animator_->play(FOUND);
  placeHolder()->setVisible(true);
  Avatar::setContent(bmp);
}

void AvatarStatesAnimator::setSearching() {
  animator_->play(SEARCHING_LABEL, true);
}

/// Every update of the bracket says it again.
void AvatarStatesAnimator::setWinner() {
  // Playing again would restart the animation.
  if (std::exchange(state_, WON) != WON) animator_->play(WON);
}

void AvatarStatesAnimator::rest(const char* label) {
  state_ = label;
  animator_->stop(label);
}

void AvatarStatesAnimator::dispose() {
  Avatar::dispose();
  animator_->dispose();
}

}  // namespace bg

/*
 * Plays a parcel clip and starts the loaded gift's own clip part of the way through. onSuccess
 * resets both clips and starts the parcel, and backgroundStep then decides when to unpack and when
 * to hide the parcel.
 */
#include "match/items/gift.h"

#include "match/board/timed_playback.h"
#include "runtime/art/art.h"

namespace bg {

Gift::Gift(bool isOwn)
    : VirtualItem(ItemCategory::GIFTS, isOwn),
      background_(Art::create("gift_background")),
      backgroundPlayback_(make<TimedPlayback>()),
      giftPlayback_(make<TimedPlayback>()) {
  background_->setPointerEnabled(false);
  background_->setChildrenEnabled(false);
  add(background_);
  stopBackground();
}

Gift::~Gift() = default;

void Gift::remove() {
  stopBackground();
  giftPlayback_->stop();
  VirtualItem::remove();
}

void Gift::onSuccess() {
  giftPlayback_->stop();
  isUnpacked_ = false;
  getContent()->stopAt(1);
  for (const Ref<Clip>& clip : {background_, getContent()}) clip->setScaleX(flip_ ? -1 : 1);
  background_->setVisible(true);
  backgroundPlayback_->play(background_, {this, &Gift::backgroundStep});
}

void Gift::backgroundStep() {
  const bool isFinished = !backgroundPlayback_->isPlaying();
  const bool isOpen = isFinished || background_->frame() >= ANIMATION_START_FRAME;
  // The exchange starts the gift once for each load, though steps go on after frame 102. A parcel
  // that ends at frame 80 still opens, since isFinished is enough.
  if (isOpen && !std::exchange(isUnpacked_, true)) giftPlayback_->play(getContent(), {});
  if (isFinished) stopBackground();
}

void Gift::stopBackground() {
  backgroundPlayback_->stop();
  background_->stopAt(1);
  background_->setVisible(false);
}

}  // namespace bg

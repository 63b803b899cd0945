/*
 * Plays one of two clips at a given place, from its first frame to its last. play clears both
 * clips before it adds the wanted one, so a new animation cuts off the running one. At the last
 * frame ended takes the clip off and raises the event on the parent, which is still set because
 * stop removes only the children.
 */
#include "bonuses/mega/coins_animation.h"

#include "bonuses/mega/mega_bonus_event.h"
#include "runtime/art/art.h"

namespace bg {

CoinsAnimation::CoinsAnimation()
    : buttonCoins_(Art::create("mega_bonus_button_coins")),
      fieldCoins_(Art::create("mega_bonus_field_coins")) {
  setPointerEnabled(false);
  setChildrenEnabled(false);
}

void CoinsAnimation::showButtonAnimation(Point at) {
  play(buttonCoins_, at);
}

void CoinsAnimation::showFieldAnimation(Point at) {
  play(fieldCoins_, at);
}

void CoinsAnimation::play(const Ref<Clip>& clip, Point at) {
  stop();
  clip->moveTo(at);
  add(clip);
  clip->onFrame(clip->frameCount(), {this, &CoinsAnimation::ended});
  clip->playFrom(1);
}

void CoinsAnimation::stop() {
  removeAll();
  buttonCoins_->stopAt(1);
  fieldCoins_->stopAt(1);
}

void CoinsAnimation::ended() {
  stop();
  if (const Ref<Container> view = parent()) view->dispatch(CoinsAnimationEvent());
}

void CoinsAnimation::dispose() {
  stop();
  detach();
}

}  // namespace bg

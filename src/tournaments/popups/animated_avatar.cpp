#include "tournaments/popups/animated_avatar.h"

namespace bg {

AnimatedAvatar::AnimatedAvatar(const Ref<Clip>& profile, const Text& url)
    : Avatar(profile, profile->child("place_holder")->width(),
             profile->child("place_holder")->height(), url),
      animator_(make<LabelAnimator>(profile)) {}

/// The guest's picture arrives within the call, so the waiting animation must begin first.
void AnimatedAvatar::load(const Text& url) {
  animator_->play("#PreLoad");
  Avatar::load(url);
}

void AnimatedAvatar::setContent(const Ref<DisplayObject>& bmp) {
  Avatar::setContent(bmp);
  animator_->play("#AnimationStart", false, {this, [this] { animator_->stop("#Stop"); }});
}

void AnimatedAvatar::dispose() {
  Avatar::dispose();
  animator_->dispose();
}

}  // namespace bg

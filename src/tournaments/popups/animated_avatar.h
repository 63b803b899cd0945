#pragma once

#include "app/helpers/label_animator.h"
#include "app/widgets/avatar.h"

namespace bg {

/// A player's picture whose frame plays an animation when the picture arrives.
class AnimatedAvatar final : public Avatar {
 public:
  /// The picture gets the size of the clip's "place_holder".
  AnimatedAvatar(const Ref<Clip>& profile, const Text& url);

  void load(const Text& url) override;
  void dispose() override;

 private:
  void setContent(const Ref<DisplayObject>& bmp) override;

  const Ref<LabelAnimator> animator_;
};

}  // namespace bg

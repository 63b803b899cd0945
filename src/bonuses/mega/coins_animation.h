#pragma once

#include "app/i_disposable.h"
#include "runtime/display/clip.h"

namespace bg {

/// Plays the mega bonus's two coin clips, one at a time, and raises CoinsAnimationEvent on its
/// parent at the end of each.
class CoinsAnimation final : public Container, public IDisposable {
 public:
  CoinsAnimation();

  void showButtonAnimation(Point at);
  void showFieldAnimation(Point at);
  void dispose() override;

 private:
  void play(const Ref<Clip>& clip, Point at);
  void stop();
  void ended();

  const Ref<Clip> buttonCoins_;
  const Ref<Clip> fieldCoins_;
};

}  // namespace bg

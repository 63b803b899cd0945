#pragma once

#include "app/i_disposable.h"
#include "runtime/display/clip.h"
#include "runtime/tween/delayed_call.h"

namespace bg::Slots {

/// The overlay of one winning line. It stays lit, replays, stays lit, and so on.
class Line final : public Object, public IDisposable {
 public:
  static constexpr double ANIMATION_DELAY = 3000;  ///< milliseconds

  /// `onReplay` runs each time that the line has been lit for that long.
  Line(const Ref<Container>& clip, const Callback<>& onReplay);

  void showAnimation();
  void stopAnimation();
  void dispose() override { stopAnimation(); }

 private:
  void hold();
  void replay();

  const Ref<Container> clip_;
  const Ref<Clip> mcLine_;
  const Callback<> onReplay_;
  Pending timer_;
};

}  // namespace bg::Slots

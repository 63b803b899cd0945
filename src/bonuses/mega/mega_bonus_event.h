#pragma once

#include "app/widgets/button.h"

namespace bg {

class MegaBonusEvent final : public Event {
 public:
  // Raised by the view, with the tapped button.
  static constexpr const char* COLLECT_CLICK = "CollectClick";
  static constexpr const char* MEGA_COLLECT_CLICK = "MegaCollectClick";
  /// Raised by the countdown's timer.
  static constexpr const char* TIMER_TICK = "TimerTick";

  explicit MegaBonusEvent(const char* type, Ref<Button> tapped = nullptr)
      : Event(type), button(std::move(tapped)) {}

  const Ref<Button> button;
};

/// Raised by the view when a coins animation has played to its end.
class CoinsAnimationEvent final : public Event {
 public:
  static constexpr const char* ANIMATION_COMPLETE = "AnimationComplete";

  CoinsAnimationEvent() : Event(ANIMATION_COMPLETE) {}
};

}  // namespace bg

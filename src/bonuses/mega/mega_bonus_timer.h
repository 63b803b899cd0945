#pragma once

#include "bonuses/mega/mega_bonus_event.h"
#include "runtime/world/timer.h"

namespace bg {

/// Raises TIMER_TICK a second after its start, and a second after each tick has been handled.
class MegaBonusTimer final : public EventDispatcher {
 public:
  void start() {
    timer_ = make<Timer>(1000, 1);
    timer_->listen(Timer::COMPLETE, {this, &MegaBonusTimer::tick});
    timer_->start();
  }
  void stop() { timer_ = nullptr; }
  bool running() const { return timer_ != nullptr; }

 private:
  void tick() {
    dispatch(MegaBonusEvent(MegaBonusEvent::TIMER_TICK));
    if (running()) start();
  }

  Ref<Timer> timer_;
};

}  // namespace bg

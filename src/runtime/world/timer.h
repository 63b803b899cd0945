#pragma once

#include "runtime/core/event.h"
#include "runtime/world/clock.h"

#include <cstdint>
#include <optional>

namespace bg {

/// Ticks periodically, a fixed number of times or forever, while it is referenced.
class Timer : public EventDispatcher {
 public:
  static constexpr const char* TICK = "timer";
  /// After the last tick.
  static constexpr const char* COMPLETE = "timerComplete";

  /// `delay` is the period in milliseconds; a `repeatCount` of 0 repeats forever.
  explicit Timer(double delay, std::int32_t repeatCount = 0);

  /// No effect while it runs. A stopped timer continues with its remaining ticks.
  virtual void start();
  virtual void stop();
  /// Stops and counts from 0 again.
  virtual void reset();

  bool running() const { return running_; }
  double delay() const { return delay_; }
  /// A running timer starts a new period.
  virtual void setDelay(double delay);
  std::int32_t repeatCount() const { return repeatCount_; }
  std::int32_t currentCount() const { return currentCount_; }

 private:
  void schedule(std::int64_t from);
  void halt();
  void tick();

  double delay_;
  std::int32_t repeatCount_;
  std::int32_t currentCount_ = 0;
  bool running_ = false;
  std::optional<Clock::Alarm> next_;
};

}  // namespace bg

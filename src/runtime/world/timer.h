#pragma once

#include "runtime/core/event.h"
#include "runtime/world/clock.h"

#include <cstdint>
#include <optional>

namespace bg {

/// Ticks at a steady period, so many times or without end, for as long as somebody holds it.
class Timer : public EventDispatcher {
 public:
  static constexpr const char* TICK = "timer";
  /// After the last tick.
  static constexpr const char* COMPLETE = "timerComplete";

  /// Takes the milliseconds between two ticks, and how many there are; 0 is without end.
  explicit Timer(double delay, std::int32_t repeatCount = 0);

  /// No effect while it runs. One that has stopped goes on with the ticks that it has left.
  virtual void start();
  virtual void stop();
  /// Stops and counts from 0 again.
  virtual void reset();

  bool running() const { return running_; }
  double delay() const { return delay_; }
  /// A running timer begins a new period.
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

#pragma once

#include "framework/records/qdrjson.h"
#include "runtime/world/timer.h"

namespace bg {

/// A timer with a name. Once its last listener has been removed (see listeners.h) it is retired and
/// cannot be used again.
class RT3_Timer final : public Timer, public Printable {
 public:
  /// The delay must be above 0; a repeat count of 0 repeats forever.
  RT3_Timer(const Text& name, double delay, std::int32_t repeatCount = 0);

  const Text& name() const { return name_; }
  bool removed() const { return removed_; }

  void start() override;
  /// No effect when it does not run.
  void stop() override;
  void reset() override;
  void setDelay(double delay) override;

  Text toString() const override;
  /// All timers that are not retired, with equal ones counted.
  static Text getTimersLog();

  /// Retires the timer; for the listener registry only.
  void deleteTimer();
  void assertUsable() const;

 protected:
  void created() override;

 private:
  Text name_;
  bool removed_ = false;
};

}  // namespace bg

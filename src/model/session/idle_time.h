#pragma once

#include "runtime/world/timer.h"

#include <cstdint>

namespace bg {

/// Ends a session after the configured minutes without a tap. They go by the date, since timers
/// stand still while the device sleeps. A match goes on, and so does a tournament.
class IdleTime final : public Object {
 public:
  /// Called as each session begins. Starts the checks if the configuration has a limit; the first
  /// limit of a run stays.
  static void init();
  /// Whether the limit has passed since the last tap, or since the session began.
  static bool isOver();
  /// On phones, begins a new session if the limit has passed, or if this one began on another day,
  /// since only a new session brings the daily bonus. False if neither is so, or if that must wait:
  /// for the network, or for a sign-in that begins the next session itself.
  static bool renewSession();

  explicit IdleTime(std::int32_t minutes);

 private:
  double excess() const;
  void restart();
  void tapped();
  void screenChanged();
  void returned();
  void networkChanged();
  void check();

  const double limit_;
  const Ref<Timer> checks_ = make<Timer>(1000);
  double lastTap_ = 0;  // milliseconds since 1970
};

}  // namespace bg

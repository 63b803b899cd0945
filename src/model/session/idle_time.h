#pragma once

#include "runtime/world/timer.h"

#include <cstdint>

namespace bg {

/// Ends the session after the configured minutes without a tap.
class IdleTime final : public Object {
 public:
  /// Starts it, if the configuration has a limit. The first limit of a run stays.
  static void init();

  explicit IdleTime(std::int32_t minutes);

 private:
  void restart();
  void expire();

  const Ref<Timer> timer_;
};

}  // namespace bg

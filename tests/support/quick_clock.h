#pragma once

#include "runtime/world/clock.h"

namespace bg {

/// Several times as fast as the device's clock, for tests over real sockets that mostly wait.
class QuickClock final : public Clock {
 public:
  explicit QuickClock(std::int64_t speed) : speed_(speed) {}
  std::int64_t now() const override { return device_.now() * speed_; }
  Date date() const override { return {1.2e12 + static_cast<double>(now())}; }
  std::int64_t waitFor(std::int64_t time) override { return (time - now()) / speed_ + 1; }

 private:
  const std::int64_t speed_;
  const SystemClock device_;
};

}  // namespace bg

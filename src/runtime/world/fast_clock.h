#pragma once

#include "runtime/world/clock.h"

#include <functional>
#include <optional>

namespace bg {

/// Jumps to the next due moment in place of waiting for it. It stands while an answer from outside
/// is awaited; one that takes long costs the time of the device.
class FastClock final : public Clock {
 public:
  /// How long it stands at most, in milliseconds of the device.
  static constexpr std::int64_t PATIENCE = 500;

  explicit FastClock(std::function<bool()> awaitsAnswer) : awaitsAnswer_(std::move(awaitsAnswer)) {}
  std::int64_t now() const override { return now_; }
  Date date() const override { return {start_.milliseconds + static_cast<double>(now_)}; }
  std::int64_t waitFor(std::int64_t time) override;

 private:
  std::function<bool()> awaitsAnswer_;
  SystemClock device_;
  Date start_ = device_.date();
  std::int64_t now_ = 0;
  std::optional<std::int64_t> goesOn_;  // when it has stood long enough, on the device's clock
};

}  // namespace bg

#pragma once

#include "runtime/world/clock.h"

#include <functional>
#include <optional>

namespace bg {

/// A clock that jumps to the next alarm instead of waiting. It pauses while an answer from outside
/// is outstanding, and follows real time if that takes long.
class FastClock final : public Clock {
 public:
  /// The longest pause, in real milliseconds.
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
  std::optional<std::int64_t> goesOn_;  // the real time at which the pause ends
};

}  // namespace bg

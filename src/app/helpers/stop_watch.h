#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// Accumulates the milliseconds during which it runs.
class StopWatch final : public Object {
 public:
  /// The shared watch of that name.
  static Ref<StopWatch> getWatch(const Text& name);

  explicit StopWatch(Text name) : name_(std::move(name)) {}

  void run();
  void stop();
  /// Stops and resets to 0.
  void reset();
  std::int64_t time() const;
  bool isRunning() const { return isRunning_; }

  Text toString() const;

 private:
  Text name_;
  std::int64_t startedOn_ = 0;
  std::int64_t time_ = 0;
  bool isRunning_ = false;
};

}  // namespace bg

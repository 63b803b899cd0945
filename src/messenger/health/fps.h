#pragma once

#include "runtime/core/object.h"

#include <cstdint>

namespace bg {

/// Measures the frame rate over windows of about a second. It asks for no frames itself, so a
/// screen on which nothing moves has a low rate.
class FPS final : public Object {
 public:
  FPS();

  /// Frames per second in the last completed window.
  double currentFrameRate() const { return current_; }
  /// The mean of all completed windows.
  double averageFrameRate() const { return average_; }

 private:
  void countFrame();

  std::int64_t windowStart_;
  std::int32_t frames_ = 0;
  std::int32_t windows_ = 0;
  double current_ = 0;
  double average_ = 0;
};

}  // namespace bg

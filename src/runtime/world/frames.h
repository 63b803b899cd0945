#pragma once

#include "runtime/core/callback.h"
#include "runtime/world/clock.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace bg {

/// The frame scheduler: a frame every 33 ms, whose phases run in order. Frames run only on request,
/// so a still screen costs nothing.
class Frames {
 public:
  static constexpr std::int64_t PERIOD = 33;

  enum class Phase {
    Input,   ///< input since the last frame
    Clips,   ///< playheads move by one
    Event,   ///< the frame event
    Tweens,  ///< tweens and delayed calls
    Draw,
  };

  explicit Frames(World& world) : world_(world) {}

  void join(Phase phase, Callback<> step);
  /// Requests the next frame. An animation requests it again in each frame.
  void request();
  /// The number of frames so far.
  std::int64_t count() const { return count_; }

 private:
  void run();

  World& world_;
  std::array<std::vector<Callback<>>, 5> steps_;
  std::optional<Clock::Alarm> next_;
  std::int64_t last_ = -PERIOD;
  std::int64_t count_ = 0;
};

}  // namespace bg

#pragma once

#include "runtime/core/callback.h"
#include "runtime/world/clock.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace bg {

/// The beat of the game: every 33 ms a frame, in which the phases run in their order. A frame comes
/// only when somebody asked for it, so a screen on which nothing moves costs nothing.
class Frames {
 public:
  static constexpr std::int64_t PERIOD = 33;

  enum class Phase {
    Input,   ///< what the player did since the last frame
    Clips,   ///< playheads move by one
    Event,   ///< the frame event
    Tweens,  ///< tweens and delayed calls
    Draw,
  };

  explicit Frames(World& world) : world_(world) {}

  void join(Phase phase, Callback<> step);
  /// Asks for the next frame. Whoever moves asks anew in each.
  void request();
  /// How many frames there were.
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

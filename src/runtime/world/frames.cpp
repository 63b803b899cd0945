/*
 * Schedules single frames through the world's clock and runs the joined steps phase by phase.
 */
#include "runtime/world/frames.h"

#include "runtime/world/frame_rate.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {
const PerWorld<std::int64_t> framePeriod{Frames::PERIOD};
}

void setFrameRate(std::int32_t framesPerSecond) {
  *framePeriod = 1000 / framesPerSecond;
}

void Frames::join(Phase phase, Callback<> step) {
  steps_[static_cast<std::size_t>(phase)].push_back(std::move(step));
}

void Frames::request() {
  if (next_) return;
  const std::int64_t period = world_.run([] { return *framePeriod; });
  // After a frame at 100 with a period of 33, a request at 110 is due at 133, one at 200
  // immediately.
  const std::int64_t due = std::max(world_.clock().now(), last_ + period);
  next_ = world_.clock().wakeAt(due, world_, [this] { run(); });
}

void Frames::run() {
  // Cleared first, so that a step can request the next frame.
  next_.reset();
  last_ = world_.clock().now();
  ++count_;
  for (std::vector<Callback<>>& steps : steps_) {
    std::erase_if(steps, [](const Callback<>& step) { return step.dead(); });
    // Copied because a step may join others.
    const std::vector<Callback<>> now = steps;
    for (const Callback<>& step : now) world_.serve(step);
  }
}

}  // namespace bg

/*
 * Counts frame events and, once more than 1000 ms have passed, turns the count into a rate.
 */
#include "messenger/health/fps.h"

#include "runtime/world/world.h"

namespace bg {

FPS::FPS() : windowStart_(World::now()) {
  World::current().frames().join(Frames::Phase::Event, {this, &FPS::countFrame});
}

void FPS::countFrame() {
  ++frames_;
  const std::int64_t elapsed = World::now() - windowStart_;
  if (elapsed <= 1000) return;
  current_ = frames_ * 1000.0 / static_cast<double>(elapsed);
  // Updates the mean without keeping old rates: 60, then 30, gives 60 + (30 - 60) / 2 = 45.
  average_ += (current_ - average_) / ++windows_;
  windowStart_ += elapsed;
  frames_ = 0;
}

}  // namespace bg

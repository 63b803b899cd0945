/*
 * Runs scheduled tasks from the world's frame loop. add() files a task by its start time, and
 * tick() acts on those that are due, drops the finished ones and requests another frame while
 * tasks remain.
 */
#include "runtime/tween/frame_clock.h"

#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

const PerWorld<FrameClock> frameClock{};

}  // namespace

FrameClock& FrameClock::current() {
  return *frameClock;
}

FrameClock::FrameClock() {
  World::current().frames().join(Frames::Phase::Tweens, {this, &FrameClock::tick});
}

Pending FrameClock::add(const Ref<FrameTask>& task, double seconds, std::int32_t frames) {
  // Without this, the delay would count from the last tick.
  advance();
  Frames& beat = World::current().frames();
  task->moment_ = time_ + std::llround(1000 * std::max(0.0, seconds));
  task->frame_ = beat.count() + std::max(1, frames);
  // Tasks with equal start times keep the order in which they were added.
  const auto place = std::upper_bound(
      tasks_.begin(), tasks_.end(), task->moment_,
      [](std::int64_t moment, const Ref<FrameTask>& other) { return moment < other->moment_; });
  tasks_.insert(place, task);
  beat.request();
  return Pending(task);
}

void FrameClock::advance() {
  const std::int64_t now = World::now();
  // A gap of 5000 ms moves the clock by 1000.
  time_ += std::min<std::int64_t>(now - last_, 1000);
  last_ = now;
}

void FrameClock::tick() {
  advance();
  World& world = World::current();
  // A copy, because a task may add others while it acts.
  const std::vector<Ref<FrameTask>> tasks = tasks_;
  for (const Ref<FrameTask>& task : tasks) {
    if (task->moment_ > time_) break;
    if (task->over_ || task->frame_ > world.frames().count()) continue;
    world.serve([&] { task->act(static_cast<double>(time_ - task->moment_) / 1000); });
  }
  std::erase_if(tasks_, [](const Ref<FrameTask>& task) { return task->over_; });
  if (!tasks_.empty()) world.frames().request();
}

}  // namespace bg

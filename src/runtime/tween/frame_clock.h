#pragma once

#include "runtime/core/object.h"

#include <cstdint>
#include <vector>

namespace bg {

/// A tween or a delayed call: it waits for its start time on the frame clock, then acts in each
/// frame until it is over.
class FrameTask : public Object {
 public:
  void cancel() { over_ = cancelled_ = true; }
  bool isOver() const { return over_; }

 protected:
  /// Takes the seconds since its start time.
  virtual void act(double elapsed) = 0;
  /// Call this before the last callbacks, which may still cancel the rest.
  void finish() { over_ = true; }
  bool isCancelled() const { return cancelled_; }

 private:
  friend class FrameClock;
  std::int64_t moment_ = 0;  // in milliseconds of the frame clock
  std::int64_t frame_ = 0;
  bool over_ = false;
  bool cancelled_ = false;
};

/// A handle to cancel a tween or delayed call; no effect once that is over.
class Pending {
 public:
  Pending() = default;
  explicit Pending(const Ref<FrameTask>& task) : task_(task) {}
  void cancel() const {
    if (const auto task = task_.lock()) task->cancel();
  }
  bool isOver() const {
    const auto task = task_.lock();
    return !task || task->isOver();
  }

 private:
  Weak<FrameTask> task_;
};

/// The clock of all tweens and delayed calls. Each frame advances it by the elapsed time, at most
/// one second, so animations resume where they were after a pause.
class FrameClock : public Object {
 public:
  static FrameClock& current();
  FrameClock();

  /// Schedules a task after `seconds`, and not before `frames` frames.
  Pending add(const Ref<FrameTask>& task, double seconds, std::int32_t frames = 1);
  /// All unfinished tasks, ordered by start time.
  const std::vector<Ref<FrameTask>>& tasks() const { return tasks_; }

 private:
  void advance();
  void tick();

  std::vector<Ref<FrameTask>> tasks_;
  std::int64_t time_ = 0;
  std::int64_t last_ = 0;  // the world clock's time at the last advance
};

}  // namespace bg

#pragma once

#include "runtime/core/object.h"

#include <cstdint>
#include <vector>

namespace bg {

/// Something that waits for its moment on the frame clock and then acts in each frame until it is
/// over: a tween or a delayed call.
class FrameTask : public Object {
 public:
  void cancel() { over_ = cancelled_ = true; }
  bool isOver() const { return over_; }

 protected:
  /// Takes the seconds since its moment.
  virtual void act(double elapsed) = 0;
  /// Said before the last callbacks, which may still cancel the rest.
  void finish() { over_ = true; }
  bool isCancelled() const { return cancelled_; }

 private:
  friend class FrameClock;
  std::int64_t moment_ = 0;  // in milliseconds of the frame clock
  std::int64_t frame_ = 0;
  bool over_ = false;
  bool cancelled_ = false;
};

/// Ends a tween or delayed call for good; does nothing once it is over.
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

/// The one clock of all tweens and delayed calls. Each frame moves it on by the time that has
/// passed, but never by more than a second: what moves goes on where it was when the app wakes up.
class FrameClock : public Object {
 public:
  static FrameClock& current();
  FrameClock();

  /// Lets a task act after so many seconds, and not before so many frames.
  Pending add(const Ref<FrameTask>& task, double seconds, std::int32_t frames = 1);
  /// All that wait or act, in the order of their moments.
  const std::vector<Ref<FrameTask>>& tasks() const { return tasks_; }

 private:
  void advance();
  void tick();

  std::vector<Ref<FrameTask>> tasks_;
  std::int64_t time_ = 0;
  std::int64_t last_ = 0;  // when it was moved on, on the clock of the world
};

}  // namespace bg

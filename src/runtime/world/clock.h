#pragma once

#include "runtime/data/value.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <utility>

namespace bg {

class World;

/// The time source and its alarms. One clock can serve several worlds: due alarms run in order of
/// time, then of registration, each in its own world.
class Clock {
 public:
  using Alarm = std::pair<std::int64_t, std::uint64_t>;

  virtual ~Clock() = default;
  /// Whole milliseconds since the clock was started. It can stand still while the device sleeps.
  virtual std::int64_t now() const = 0;
  /// Milliseconds since some moment, sleep included: for what goes on without this device, such as
  /// a turn that the server times.
  virtual std::int64_t nowWithSleep() const { return now(); }
  /// The date and time of day.
  virtual Date date() const = 0;
  /// How many milliseconds the loop has to wait for a moment.
  virtual std::int64_t waitFor(std::int64_t time) { return time - now(); }

  Alarm wakeAt(std::int64_t time, World& world, std::function<void()> step);
  /// Cancels an alarm, even in the step in which it is due.
  void cancel(const Alarm& alarm) { waiting_.erase(alarm); }
  /// Cancels all alarms of a world that is being destroyed.
  void forget(const World& world);

  /// The time of the next alarm, if any.
  std::optional<std::int64_t> next() const;
  /// Runs the first alarm that is due; false when there is none.
  bool serveOne();

 private:
  struct Waiting {
    World* world;
    std::function<void()> step;
  };
  std::map<Alarm, Waiting> waiting_;
  std::uint64_t asked_ = 0;
};

/// The time of the device.
class SystemClock final : public Clock {
 public:
  std::int64_t now() const override;
  std::int64_t nowWithSleep() const override;
  Date date() const override;

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

/// A test clock that advances only when it is wound, from one alarm to the next.
class HandClock final : public Clock {
 public:
  /// Starts at that date.
  explicit HandClock(Date start = {1.2e12}) : start_(start) {}
  std::int64_t now() const override { return now_; }
  std::int64_t nowWithSleep() const override { return now_ + slept_; }
  Date date() const override { return {start_.milliseconds + static_cast<double>(nowWithSleep())}; }

  void wind(std::int64_t milliseconds);
  /// Lets the device sleep.
  void sleep(std::int64_t milliseconds) { slept_ += milliseconds; }
  /// Advances to the next alarm and runs it; false when there is none.
  bool windToNext();
  /// Winds until the condition holds, for `atMost` milliseconds; returns whether it holds.
  bool windUntil(const std::function<bool()>& condition, std::int64_t atMost = 60000);

 private:
  void serveAll();
  Date start_;
  std::int64_t now_ = 0;
  std::int64_t slept_ = 0;
};

}  // namespace bg

/*
 * Keeps alarms in a map sorted by time and then by a running number, and hands each due step to
 * its own world. HandClock moves its time from alarm to alarm, so a step sees the moment for which
 * it was set.
 */
#include "runtime/world/clock.h"

#include "runtime/world/world.h"

#include <time.h>

#include <algorithm>

namespace bg {

Clock::Alarm Clock::wakeAt(std::int64_t time, World& world, std::function<void()> step) {
  // A time in the past counts as now; the rising number keeps alarms of the same time apart and in
  // order.
  const Alarm alarm{std::max(time, now()), ++asked_};
  waiting_.emplace(alarm, Waiting{&world, std::move(step)});
  return alarm;
}

void Clock::forget(const World& world) {
  std::erase_if(waiting_, [&](const auto& entry) { return entry.second.world == &world; });
}

std::optional<std::int64_t> Clock::next() const {
  if (waiting_.empty()) return std::nullopt;
  return waiting_.begin()->first.first;
}

bool Clock::serveOne() {
  if (waiting_.empty() || waiting_.begin()->first.first > now()) return false;
  // Taken out before it runs, so that the step can add or cancel alarms freely.
  const auto due = waiting_.extract(waiting_.begin());
  due.mapped().world->serve(due.mapped().step);
  return true;
}

std::int64_t SystemClock::now() const {
  using namespace std::chrono;
  return duration_cast<milliseconds>(steady_clock::now() - start_).count();
}

std::int64_t SystemClock::nowWithSleep() const {
#ifdef CLOCK_BOOTTIME  // Linux and Android, whose CLOCK_MONOTONIC stands still in sleep
  constexpr clockid_t CLOCK = CLOCK_BOOTTIME;
#else
  constexpr clockid_t CLOCK = CLOCK_MONOTONIC;
#endif
  timespec time{};
  ::clock_gettime(CLOCK, &time);
  return std::int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

Date SystemClock::date() const {
  using namespace std::chrono;
  const auto since = system_clock::now().time_since_epoch();
  return {static_cast<double>(duration_cast<milliseconds>(since).count())};
}

void HandClock::wind(std::int64_t milliseconds) {
  // Winding by 100 from 0 with alarms at 30 and 150 runs the first at 30, leaves the second and
  // ends at 100.
  const std::int64_t target = now_ + milliseconds;
  serveAll();
  while (next().value_or(target + 1) <= target) windToNext();
  now_ = target;
}

bool HandClock::windToNext() {
  const auto due = next();
  if (!due) return false;
  now_ = std::max(now_, *due);
  serveAll();
  return true;
}

bool HandClock::windUntil(const std::function<bool()>& condition, std::int64_t atMost) {
  const std::int64_t end = now_ + atMost;
  while (!condition()) {
    // On failure the time stays at the last alarm served instead of moving to the end.
    if (next().value_or(end + 1) > end) return false;
    windToNext();
  }
  return true;
}

void HandClock::serveAll() {
  while (serveOne()) {
  }
}

}  // namespace bg

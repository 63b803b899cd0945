/*
 * Chains one clock alarm per tick: each tick sets the next alarm before it tells the listeners,
 * who can therefore stop, reset or change the timer.
 */
#include "runtime/world/timer.h"

#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

double checkedDelay(double delay) {
  // Written as a negation so that NaN is rejected too.
  if (!(delay >= 0 && delay < 1e12))
    throw Error("A timer cannot wait " + numberText(delay) + " ms");
  return delay;
}

}  // namespace

Timer::Timer(double delay, std::int32_t repeatCount)
    : delay_(checkedDelay(delay)), repeatCount_(repeatCount) {}

void Timer::start() {
  if (running_) return;
  running_ = true;
  schedule(World::now());
}

void Timer::stop() {
  halt();
}

void Timer::reset() {
  halt();
  currentCount_ = 0;
}

void Timer::setDelay(double delay) {
  delay_ = checkedDelay(delay);
  if (next_) schedule(World::now());
}

void Timer::schedule(std::int64_t from) {
  World& world = World::current();
  if (next_) world.clock().cancel(*next_);
  const auto period = std::max<std::int64_t>(1, std::llround(delay_));
  next_ = world.clock().wakeAt(from + period, world, Callback<>(this, &Timer::tick));
}

void Timer::halt() {
  if (next_) World::current().clock().cancel(*next_);
  next_.reset();
  running_ = false;
}

void Timer::tick() {
  const std::int64_t due = std::exchange(next_, std::nullopt)->first;
  ++currentCount_;
  const bool last = repeatCount_ > 0 && currentCount_ >= repeatCount_;
  // Counted from the due time, so lateness doesn't add up: with a delay of 50, a tick due at 100
  // but served at 107 is followed by one at 150.
  if (!last) schedule(due);
  // An error in a listener must not leave the timer running forever.
  World::current().serve([this] { dispatch(Event(TICK)); });
  // A listener may have stopped the timer or started it anew during the last tick; neither counts
  // as completion.
  if (!last || !running_ || next_) return;
  running_ = false;
  dispatch(Event(COMPLETE));
}

}  // namespace bg

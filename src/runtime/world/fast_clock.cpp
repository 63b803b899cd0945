/*
 * Jumps to the awaited time unless an answer is outstanding; then it holds for PATIENCE and
 * afterwards advances by the device time that has passed.
 */
#include "runtime/world/fast_clock.h"

#include <algorithm>

namespace bg {

std::int64_t FastClock::waitFor(std::int64_t time) {
  if (!awaitsAnswer_()) {
    goesOn_.reset();
    now_ = std::max(now_, time);
    return 0;
  }
  const std::int64_t device = device_.now();
  if (!goesOn_) goesOn_ = device + PATIENCE;
  if (device > *goesOn_) {
    now_ = std::max(now_, std::min(time, now_ + device - *goesOn_));
    goesOn_ = device;
  }
  return *goesOn_ - device + std::max<std::int64_t>(time - now_, 0);
}

}  // namespace bg

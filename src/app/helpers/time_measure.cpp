/*
 * Measures the time that has passed since a mark on the world's clock.
 */
#include "app/helpers/time_measure.h"

#include "runtime/world/world.h"

namespace bg {

void TimeMeasure::setTime() {
  happenedOn_ = World::now();
}

std::int64_t TimeMeasure::milliPassed() const {
  // The unset mark is -1, which must not enter the subtraction.
  return isTimeSet() ? World::now() - happenedOn_ : 0;
}

Text TimeMeasure::toString() const {
  return "[TimeMeasure: happenedOn=" + std::to_string(happenedOn_) +
         " now=" + std::to_string(World::now()) + "]";
}

}  // namespace bg

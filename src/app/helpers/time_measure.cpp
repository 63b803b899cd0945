#include "app/helpers/time_measure.h"

#include "runtime/world/world.h"

namespace bg {

namespace {
std::int64_t now() {
  return World::current().clock().now();
}
}  // namespace

void TimeMeasure::setTime() {
  happenedOn_ = now();
}

std::int64_t TimeMeasure::milliPassed() const {
  return isTimeSet() ? now() - happenedOn_ : 0;
}

Text TimeMeasure::toString() const {
  return "[TimeMeasure: happenedOn=" + std::to_string(happenedOn_) +
         " now=" + std::to_string(now()) + "]";
}

}  // namespace bg

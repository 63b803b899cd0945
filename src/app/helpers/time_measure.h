#pragma once

#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// A mark on the app's clock, in milliseconds; initially unset.
class TimeMeasure final {
 public:
  void setTime();
  bool isTimeSet() const { return happenedOn_ >= 0; }
  void clearTime() { happenedOn_ = -1; }

  /// Milliseconds since the mark; 0 while it is unset.
  std::int64_t milliPassed() const;
  std::int64_t secondsPassed() const { return milliPassed() / 1000; }
  bool havePassed(std::int64_t milli) const { return milli <= milliPassed(); }

  Text toString() const;

 private:
  std::int64_t happenedOn_ = -1;
};

}  // namespace bg

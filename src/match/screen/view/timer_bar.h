#pragma once

#include "runtime/display/clip.h"

namespace bg {

/// A player's move clock. It drains in orange until the last ten seconds, then once more in red.
class TimerBar final {
 public:
  static constexpr double LAST_MILLISECONDS = 10000;

  explicit TimerBar(const Ref<Container>& art);

  /// Shows a full orange bar.
  void reset();
  /// Sets both times, in milliseconds.
  void setTime(double timeLeft, double totalTime);

 private:
  void show(const char* frame, double fill);

  Ref<Clip> bar_;
};

}  // namespace bg

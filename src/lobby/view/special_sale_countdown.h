#pragma once

#include "runtime/world/timer.h"

namespace bg {

/// Counts the running special sale down, and ends it when its time is up.
class SpecialSaleCountdown final : public Object {
 public:
  struct Options {
    Callback<const Text&> showTime;
    Callback<> onExpired;  ///< called just before the sale is ended
  };
  explicit SpecialSaleCountdown(Options options);

  /// Shows the time at once, which may end the sale.
  void start();
  void stop() { timer_->stop(); }

 private:
  void update();

  const Options options_;
  const Ref<Timer> timer_ = make<Timer>(400);
};

}  // namespace bg

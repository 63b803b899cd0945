#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <deque>

namespace bg {

/// Simulates a slow server for developers: actions run late, in their original order.
class ArtificialDelay final : public Object {
 public:
  /// "1500-2000": the shortest and the longest delay in milliseconds; null: none.
  explicit ArtificialDelay(const Text& minMaxStr);

  bool hasDelay() const { return maxDelayMilli_ > 0; }
  /// Without a delay it runs at once.
  void delayAction(const Callback<>& func);

 private:
  void runOldest();

  std::int32_t minDelayMilli_ = 0;
  std::int32_t maxDelayMilli_ = 0;
  std::deque<Callback<>> waiting_;
};

}  // namespace bg

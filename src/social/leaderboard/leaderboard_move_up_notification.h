#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// A toast that tells the player's new place in the leaderboard.
class LeaderboardMoveUpNotification final : public Container {
 public:
  /// It is clickable if it has a callback.
  LeaderboardMoveUpNotification(std::int32_t position, Callback<> onClick);

  bool isClickable() const { return isClickable_; }
  /// Clicks still reach the callback.
  void disableClickable();
  void removeListeners() { onClick_ = {}; }

 private:
  Callback<> onClick_;
  bool isClickable_;
};

}  // namespace bg

#pragma once

#include "social/leaderboard/leaderboard_clickable_item.h"

namespace bg {

/// A place below the podium, as a row of the list.
class LeaderboardScrollerItem final : public LeaderboardClickableItem {
 public:
  static constexpr std::int32_t NO_PRIZE = -1;

  /// `sign` stands before the value.
  LeaderboardScrollerItem(LeaderboardUser user, const Text& sign, std::int32_t prizeId,
                          double pictureSize);

  bool isMine() const;
  /// Loads the player's picture and that of the prize, once.
  void loadAvatar();

 private:
  const LeaderboardUser user_;
  const std::int32_t prizeId_;
  const Ref<Avatar> avatar_;
  bool isAvatarLoaded_ = false;
};

}  // namespace bg

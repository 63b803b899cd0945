#pragma once

#include "social/leaderboard/leaderboard_clickable_item.h"

namespace bg {

/// One of the three places on the podium.
class TopCard final : public LeaderboardClickableItem {
 public:
  /// Takes the placeholder's place, without a user.
  TopCard(const Ref<Container>& placeholder, double pictureSize);

  /// `sign` stands before the value.
  void setUser(const LeaderboardUser& user, const Text& sign = "");

 private:
  const Ref<Avatar> avatar_;
};

}  // namespace bg

#pragma once

#include "popups/popup.h"

namespace bg {

/// Shows the first pending achievement of `Globals`: a prize place in the daily leaderboard.
/// Closing or sharing it drops that achievement.
class AchievementPopup final : public Popup {
 public:
  AchievementPopup();
  void init() override;

 private:
  void showPrize(std::int32_t prizeId);
  void share();
  void close();

  Value story_;
};

}  // namespace bg

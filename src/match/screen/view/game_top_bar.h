#pragma once

#include "match/screen/view/game_bar.h"

namespace bg {

class GameScorePanel;

/// The bar at the top edge of tablets and the web page. It also shows the score, and outside the
/// messenger edition the player's XP and the opponent's level.
class GameTopBar final : public GameBar {
 public:
  GameTopBar();
  ~GameTopBar() override;
  void postConstruct() override;

  void setOpponent(const Ref<User>& user) override;
  void setScore(const Ref<User>& user, const List<std::int32_t>& scores) override;
  void setSize(double w, double h) override;
  Ref<XPBar> xpBar() const override;

 private:
  Ref<XPBar> xpBar_;
  Ref<GameScorePanel> scorePanel_;  // made with the first score
  bool showsScore_ = true;
  double layoutWidth_;
};

}  // namespace bg

#pragma once

#include "match/screen/view/game_bar.h"

namespace bg {

/// The bar at the left edge of a phone. It has the screen's buttons, too; the settings button
/// unfolds music, effects and resign.
class GameSideBar final : public GameBar {
 public:
  static constexpr double WIDTH = 80;  ///< before it is scaled to the screen's height

  GameSideBar();
  void postConstruct() override;
  void foldSettings() override;
  void setSize(double w, double h) override;

  const Ref<Button>& storeBtn() const { return storeBtn_; }
  const Ref<Button>& resignBtn() const { return resignBtn_; }

 private:
  void showSettings(bool shown);

  Ref<Button> storeBtn_;
  Ref<Button> resignBtn_;
};

}  // namespace bg

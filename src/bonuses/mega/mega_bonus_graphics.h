/*
 * Declares a view that keeps two panels in step and shows at most one of them. Calls for the timer
 * and the buttons reach both through panels(), while the hint goes to the small panel and the
 * stage bar to the big one. The panels are null until init has run.
 */
#pragma once

#include "bonuses/mega/coins_animation.h"
#include "bonuses/mega/i_mega_bonus_graphics.h"
#include "bonuses/mega/mega_bonus_base_graphics.h"

#include <array>

namespace bg {

/// The mega bonus in the web lobby: a small panel in the window, a big one in full screen.
class MegaBonusGraphics final : public IMegaBonusGraphics {
 public:
  void init(const Ref<TextField>& tokensTF, const Ref<Container>& megaBonusPanel) override;
  void dispose() override { ui.dispose(); }
  void enable(bool value) override;
  void show(bool value) override;
  void showTimer(bool value) override;
  void showCollectButton(bool value) override;
  void showMegaCollectButton(bool value) override;
  void enableCollectButton(bool value) override;
  void enableMegaCollectButton(bool value) override;
  void showHint(bool value) override { small_->showHint(value); }
  void updateTimer(const Text& timeStr) override;
  void updateBar(std::int32_t stage) override { big_->updateBar(stage); }
  void showButtonCoinsAnimation(const Ref<Button>& button) override;
  void showFieldCoinsAnimation() override;

 private:
  using Panel = MegaBonusBaseGraphics;

  // Raw pointers for a loop within one call; big_ and small_ keep the panels alive.
  std::array<Panel*, 2> panels() const { return {big_.get(), small_.get()}; }
  Point calcBigFullScreenPosition() const;
  void layOut();

  Controls ui;
  Ref<TextField> tokensTF_;
  Ref<MegaBonusBigGraphics> big_;
  Ref<MegaBonusSmallGraphics> small_;
  Ref<CoinsAnimation> coins_;
  // While this is false, show(true) leaves isShown_ false.
  bool isEnabled_ = true;
  // Kept so that a resize can pick the right panel without a new call of show.
  bool isShown_ = false;
};

}  // namespace bg

/*
 * Declares the mobile form of the mega bonus view, which callers drive through IMegaBonusGraphics.
 * The calls for the two collect buttons differ in a child name alone, so they forward to shared
 * private helpers. The hint call is accepted and does nothing.
 */
#pragma once

#include "app/widgets/controls.h"
#include "bonuses/mega/coins_animation.h"
#include "bonuses/mega/i_mega_bonus_graphics.h"

namespace bg {

/// The mega bonus in the mobile lobby's footer. A countdown alternates with the stage bar.
class MegaBonusMobileGraphics final : public IMegaBonusGraphics {
 public:
  void init(const Ref<TextField>& tokensTF, const Ref<Container>& megaBonusPanel) override;
  void dispose() override { ui.dispose(); }
  void enable(bool value) override;
  void show(bool value) override;
  void showTimer(bool value) override;
  void showCollectButton(bool value) override { showButton(COLLECT, value); }
  void showMegaCollectButton(bool value) override { showButton(MEGA_COLLECT, value); }
  // Also shows or hides the button, and showing it takes the timer and the stages away.
  void enableCollectButton(bool value) override { enableButton(COLLECT, value); }
  void enableMegaCollectButton(bool value) override { enableButton(MEGA_COLLECT, value); }
  void showHint(bool) override {}
  void updateTimer(const Text& timeStr) override;
  void updateBar(std::int32_t stage) override;
  void showButtonCoinsAnimation(const Ref<Button>& button) override;
  void showFieldCoinsAnimation() override;

 private:
  static constexpr const char* COLLECT = "collect_btn";
  static constexpr const char* MEGA_COLLECT = "mega_collect_btn";

  void addButton(const char* name, const Text& id, const Text& label, const char* event);
  void showButton(const char* name, bool value);
  void enableButton(const char* name, bool value);
  void hideParts();

  Controls ui;
  Ref<TextField> tokensTF_;
  Ref<CoinsAnimation> coins_;
  // Starts true, so show works without an earlier call of enable.
  bool isEnabled_ = true;
  std::int32_t updates_ = 0;  // of the time, since it last changed places with the bar
};

}  // namespace bg

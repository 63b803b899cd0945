#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// One of the web edition's two panels of the mega bonus. It raises the clicks of MegaBonusEvent on
/// its parent, and shows its hint while the pointer is over the countdown.
class MegaBonusBaseGraphics : public Container, public IDisposable {
 public:
  static constexpr const char* COLLECT = "btn_collect";
  static constexpr const char* MEGA_COLLECT = "btn_mega_collect";

  void show(bool value) { ui.art()->setVisible(value); }
  void showTimer(bool value);
  void showButton(const char* name, bool value) { ui.show(name, value); }
  void enableButton(const char* name, bool value) { ui.get<Button>(name)->setEnabled(value); }
  void showHint(bool value) { ui.show("mc_hint", value); }
  void updateTimer(const Text& timeStr) { ui.text("mc_timer/txt_time", timeStr); }
  void dispose() override;

 protected:
  explicit MegaBonusBaseGraphics(std::string_view symbol);

  Controls ui;

 private:
  void clicked(const char* name, const char* event);
};

/// The panel of the normal window.
class MegaBonusSmallGraphics final : public MegaBonusBaseGraphics {
 public:
  MegaBonusSmallGraphics();
};

/// The panel of the full screen, which also has the stage bar.
class MegaBonusBigGraphics final : public MegaBonusBaseGraphics {
 public:
  MegaBonusBigGraphics();
  void updateBar(std::int32_t stage) { ui.get("mc_timer/mc_bar")->setScaleX(stage - 1); }
};

}  // namespace bg

#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// The buttons at the lower right of tablets and the web page. Its point 0,0 is that corner.
class ButtonRow final : public Container, public IDisposable {
 public:
  static constexpr std::int32_t BUTTON_SIZE = 44;

  ButtonRow();
  /// Shows the buttons of the mini-games that are active, without gaps.
  void showMiniGameButtons();
  void dispose() override { ui.dispose(); }

 private:
  Ref<Button> addButton(const Ref<Clip>& art, const Text& id);
  Ref<ToggleButton> addToggle(const Ref<Clip>& art, const Text& id, bool isOn);
  void layOut();

  Controls ui;
  const Ref<Container> separator_ = make<Container>();

 public:
  const Ref<Button> resignBtn;
  const Ref<Button> fullScreenBtn;
  const Ref<ToggleButton> muteSfxBtn;
  const Ref<ToggleButton> muteTracksBtn;
  const Ref<ToggleButton> disableChatBtn;
  const Ref<Button> highOrLowBtn;
  const Ref<Button> blackJackBtn;
  const Ref<Button> slotsBtn;
};

}  // namespace bg

#pragma once

#include "app/widgets/art_button.h"

namespace bg {

/// A button that toggles between on and off with each click; initially on.
class ToggleButton final : public ArtButton {
 public:
  explicit ToggleButton(const Ref<Clip>& asset, const Text& name = "ToggleButton");

  /// Click listeners already see the new state.
  bool isOn() const { return isOn_; }
  void toggle(bool on);
  /// No effect when the art has no frame "disabled".
  void setEnabled(bool enabled);

 protected:
  void pointed(PointerEvent& event) override;

 private:
  void showState(bool over = false);

  bool isOn_ = true;
};

}  // namespace bg

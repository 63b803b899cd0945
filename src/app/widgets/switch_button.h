#pragma once

#include "app/widgets/art_button.h"

namespace bg {

/// An on/off switch with a sliding knob; initially on.
class SwitchButton final : public ArtButton {
 public:
  /// The handler receives the new state once the knob has arrived after a tap.
  SwitchButton(const Ref<Clip>& asset, const Callback<bool>& clickHandler,
               const Text& name = "Switch Button");

  /// Switches to the other state: at once without calling the handler, or sliding.
  void changeState(bool sliding = false);
  void setEnabled(bool enabled);
  /// Whether the knob is sliding.
  bool tweened() const { return tweened_; }
  Ref<TextField> getTextField() const override { return switcher_->child<TextField>("label"); }

  bool makeSound = true;

 protected:
  void pointed(PointerEvent& event) override;

 private:
  void arrived();

  Ref<Container> switcher_;  // the knob
  Callback<bool> clickHandler_;
  double activePosX_;
  bool active_ = true;
  bool tweened_ = false;
};

}  // namespace bg

#pragma once

#include "app/widgets/art_button.h"

namespace bg {

/// A switch whose knob slides between on, where it begins, and off.
class SwitchButton final : public ArtButton {
 public:
  /// The handler takes the new state, when the player has changed it and the knob has arrived.
  SwitchButton(const Ref<Clip>& asset, const Callback<bool>& clickHandler,
               const Text& name = "Switch Button");

  /// Moves it to the other state: at once and without a word to the handler, or sliding.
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

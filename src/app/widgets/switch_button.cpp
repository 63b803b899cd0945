/*
 * Slides a knob between two positions and flips the state when it gets there. A tap goes through
 * pointed() to changeState(true), whose tween ends in arrived(); that flips active_ and calls the
 * handler. Without sliding, active_ flips at once and the handler is not called.
 */
#include "app/widgets/switch_button.h"

#include "app/helpers/i18n.h"
#include "runtime/data/letter_case.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {
const PerWorld<Logger> switchButtonLog{"Switch Button Click", 100};
constexpr double MOVE_LIMIT = 63;
}  // namespace

SwitchButton::SwitchButton(const Ref<Clip>& asset, const Callback<bool>& clickHandler,
                           const Text& name)
    : ArtButton(asset, name),
      switcher_(asset->child<Container>("switcher")),
      clickHandler_(clickHandler),
      activePosX_(switcher_->x()) {}

void SwitchButton::changeState(bool sliding) {
  if (tweened_) {  // finish the player's change first
    // arrived() does what the end of the cancelled tween would have done, so the target below is
    // chosen from the settled state.
    cancelTweens(switcher_);
    arrived();
  }
  // active_ still holds the old state here: from on at x 100 the knob goes to 37, and the label
  // changes before it arrives.
  const double target = active_ ? activePosX_ - MOVE_LIMIT : activePosX_;
  setLabel(upperCase(I18n::getVar(active_ ? "off" : "on")));
  if (!sliding) {
    active_ = !active_;
    switcher_->setX(target);
    return;
  }
  tweened_ = true;
  const auto arrive = [self = Ref(this)] { self->arrived(); };  // runs even if its popup has closed
  tween(switcher_, {.x = target}, 0.2, {.complete = {switcher_, arrive}});
}

void SwitchButton::arrived() {
  tweened_ = false;
  active_ = !active_;
  clickHandler_(active_);
}

void SwitchButton::setEnabled(bool enabled) {
  enabled_ = enabled;
  setHandCursor(enabled);
}

void SwitchButton::pointed(PointerEvent& event) {
  if (event.type() != PointerEvent::CLICK) return;
  if (!takesClick(event, *switchButtonLog, label()) || tweened_) return;
  if (makeSound) playSound(CLICK_SOUND);
  changeState(true);
}

}  // namespace bg

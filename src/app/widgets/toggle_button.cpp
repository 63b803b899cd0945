/*
 * Keeps an on/off state that a click flips by itself, while toggle() sets it from outside without
 * a sound. Both redraw through showState(), which picks the look for the state and the pointer.
 */
#include "app/widgets/toggle_button.h"

namespace bg {

namespace {
const PerWorld<Logger> toggleButtonLog{"ToggleButton Click", 100};
constexpr const char* DISABLED = "disabled";
}  // namespace

ToggleButton::ToggleButton(const Ref<Clip>& asset, const Text& name) : ArtButton(asset, name) {
  showState();
}

void ToggleButton::toggle(bool on) {
  isOn_ = on;
  showState();
}

void ToggleButton::setEnabled(bool enabled) {
  // With art that lacks this label the call changes nothing, so the button keeps its enabled
  // state.
  if (!getAsset()->hasLabel(DISABLED)) return;
  enabled_ = enabled;
  setHandCursor(enabled);
  enabled ? showState() : show(DISABLED);
}

void ToggleButton::showState(bool over) {
  show(isOn_ ? (over ? "on_over" : "on") : (over ? "off_over" : "off"));
}

void ToggleButton::pointed(PointerEvent& event) {
  const std::string& type = event.type();
  if (type == PointerEvent::CLICK) {
    if (!takesClick(event, *toggleButtonLog, labelStr_)) return;
    isOn_ = !isOn_;
    // The pointer is still over the button after a click, hence the over look.
    showState(true);
    return playSound(CLICK_SOUND);
  }
  if (!enabled_) return;
  if (type == PointerEvent::OVER) {
    showState(true);
    playSound(OVER_SOUND);
  }
  if (type == PointerEvent::OUT) showState();
}

}  // namespace bg

/*
 * Turns pointer events into the frames and sounds of a push button.
 */
#include "app/widgets/button.h"

#include "app/edition/environment.h"

namespace bg {

namespace {
const PerWorld<Logger> buttonLog{"Button Click", 100};
}

Button::Button(const Ref<Clip>& asset, const Text& name) : ArtButton(asset, name) {
  show(UP);
}

void Button::setEnabled(bool enabled) {
  enabled_ = enabled;
  setHandCursor(enabled);
  show(enabled ? UP : DISABLED);
}

void Button::pointed(PointerEvent& event) {
  const std::string& type = event.type();
  if (type == PointerEvent::CLICK) {
    // Clicks are handled before the check of enabled_, because takesClick() also has to stop those
    // of a disabled button. It comes first in the condition, so a silent button still logs and
    // stops them.
    if (takesClick(event, *buttonLog, labelStr_) && makeSound) playSound(CLICK_SOUND);
    return;
  }
  if (!enabled_) return;
  if (type == PointerEvent::DOWN) show(DOWN);
  if (type == PointerEvent::UP || type == PointerEvent::OUT) show(UP);
  if (type == PointerEvent::OVER && !Environment::isMobile()) {
    show(OVER);
    if (makeSound) playSound(OVER_SOUND);
  }
}

}  // namespace bg

/*
 * Picks one of five looks from the enabled and current flags and from whether the pointer is over
 * the tab. A click plays a sound at most; the tab becomes current through setCurrent().
 */
#include "app/widgets/tab_button.h"

namespace bg {

TabButton::TabButton(const Ref<Clip>& asset, const Text& myName) : ArtButton(asset, myName) {
  showState();
}

void TabButton::setCurrent(bool current) {
  isCurrent_ = current;
  showState();
}

void TabButton::setEnabled(bool enabled) {
  enabled_ = enabled;
  // The current tab's look does not depend on enabled_; setCurrent(false) later redraws it with
  // the stored value.
  if (!isCurrent_) showState();
}

void TabButton::showState(bool over) {
  const bool usable = enabled_ || isCurrent_;
  setHandCursor(usable);
  if (!usable) return show("disabled");
  show(isCurrent_ ? (over ? "on_over" : "on") : (over ? "off_over" : "off"));
}

void TabButton::pointed(PointerEvent& event) {
  if (!enabled_) return;
  const std::string& type = event.type();
  if (type == PointerEvent::CLICK && !isCurrent_) playSound(CLICK_SOUND);
  if (type == PointerEvent::OVER) {
    showState(true);
    playSound(OVER_SOUND);
  }
  if (type == PointerEvent::OUT) showState();
}

}  // namespace bg

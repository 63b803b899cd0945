/*
 * Puts the shared SlotMachine into a popup and ties the closing of the two together through
 * CLOSE_SLOT.
 */
#include "bonuses/daily/slot_popup.h"

#include "app/app.h"
#include "bonuses/daily/slot_machine.h"

namespace bg {

SlotPopup::SlotPopup() : Popup(SlotMachine::getInstance()) {}

void SlotPopup::init() {
  SlotMachine::getInstance()->init();
  ui.onApp(AppEvent::CLOSE_SLOT, {this, &Popup::removeMyself});
}

void SlotPopup::dispose() {
  // The event raised below can lead back here through removeMyself.
  if (isDisposed()) return;
  Popup::dispose();
  App::dispatchEvent(AppEvent::CLOSE_SLOT);
}

}  // namespace bg

#include "bonuses/setup.h"

#include "app/popup_queue.h"
#include "bonuses/daily/slot_machine.h"
#include "bonuses/daily/slot_popup.h"

namespace bg::BonusesSetup {

void start() {
  PopupQueue::setMaker(PopupData::SLOT_MACHINE, [](const PopupData&) { return make<SlotPopup>(); });
}

void reset() {
  SlotMachine::dispose();
}

}  // namespace bg::BonusesSetup

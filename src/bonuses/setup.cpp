#include "bonuses/setup.h"

#include "app/popup_queue.h"
#include "bonuses/daily/slot_machine.h"
#include "bonuses/daily/slot_popup.h"

namespace bg::BonusesSetup {

void start() {
  // The day's free spin may have been used before the queue comes to it.
  PopupQueue::setMaker(PopupData::SLOT_MACHINE, [](const PopupData&) -> Ref<Container> {
    return SlotMachine::getInstance()->hasSpun() ? nullptr : make<SlotPopup>();
  });
}

void reset() {
  SlotMachine::dispose();
}

}  // namespace bg::BonusesSetup

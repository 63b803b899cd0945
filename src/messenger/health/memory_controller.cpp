/*
 * Three events and resetApp lead to the same heap trim, each with its own imminence, and a flag
 * remembers that one has run until isGCRunned reads it.
 */
#include "messenger/health/memory_controller.h"

#include "app/app.h"
#include "runtime/device/device.h"
#include "runtime/device/heap.h"
#include "runtime/inject/inject.h"

#include <utility>

namespace bg {

void MemoryController::postConstruct() {
  const auto hinting = [this](double imminence) {
    return App::Listener(this, [this, imminence] { hint(imminence); });
  };
  App::addEventListener(AppEvent::POPUP_CLOSED, hinting(POPUP_CLOSE_IMMINENCE));
  Inject<EventDispatcher>()->listen(AppEvent::STATES_TRANSITION, hinting(STATE_CHANGE_IMMINENCE));
  World::current().device().listen(DeviceEvent::DEACTIVATE, hinting(DEACTIVATE_IMMINENCE));
}

// Reading clears the flag, so a second reader gets false for the same trim.
bool MemoryController::isGCRunned() {
  return std::exchange(hasCollected_, false);
}

void MemoryController::hint(double imminence) {
  if (trimHeap(imminence)) hasCollected_ = true;
}

}  // namespace bg

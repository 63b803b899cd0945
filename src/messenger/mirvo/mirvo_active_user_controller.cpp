/*
 * Raises SEND_ON_ACTIVE_USER, on which the messenger's adapter makes the request. The first loaded
 * configuration with a user id starts the timer. A tick that falls in the background is only
 * noted, and made up for when the app becomes active.
 */
#include "messenger/mirvo/mirvo_active_user_controller.h"

#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "messenger/mirvo/mirvo_event.h"
#include "runtime/device/device.h"

#include <utility>

namespace bg {

MirvoActiveUserController::MirvoActiveUserController() {
  service()->listen(BGLoaderEvent::CONFIG_LOADED, {this, &MirvoActiveUserController::start});
  timer_->listen(Timer::TICK, {this, &MirvoActiveUserController::tick});
  World::current().device().listen(DeviceEvent::ACTIVATE,
                                   {this, &MirvoActiveUserController::activated});
}

void MirvoActiveUserController::start() {
  // Later configurations find the timer running and change nothing.
  if (timer_->running() || Globals->userId == 0) return;
  ping();
  timer_->start();
}

void MirvoActiveUserController::tick() {
  if (World::current().device().active()) return ping();
  hasMissedTick_ = true;
}

void MirvoActiveUserController::activated() {
  if (!std::exchange(hasMissedTick_, false)) return;
  ping();
  // Counts the next period from this ping; otherwise the old schedule could bring another one
  // shortly after.
  timer_->reset();
  timer_->start();
}

void MirvoActiveUserController::ping() {
  dispatcher_->dispatch(MirvoEvent(MirvoEvent::SEND_ON_ACTIVE_USER));
}

}  // namespace bg

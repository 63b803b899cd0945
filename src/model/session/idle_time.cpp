#include "model/session/idle_time.h"

#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "room/client/room_logic.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

void IdleTime::init() {
  static const PerWorld<Ref<IdleTime>> instance;
  const std::int32_t minutes = StaticConfig->config->maxIdleTimeInMinutes;
  if (!*instance && minutes > 0) *instance = make<IdleTime>(minutes);
}

IdleTime::IdleTime(std::int32_t minutes) : timer_(make<Timer>(minutes * 60'000.0, 1)) {
  timer_->listen(Timer::COMPLETE, {this, &IdleTime::expire});
  World::current().stage().listen(PointerEvent::CLICK, {this, &IdleTime::restart});
  restart();
}

void IdleTime::restart() {
  timer_->reset();
  timer_->start();
}

void IdleTime::expire() {
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->iOS_Reset();
  service()->dispose();
  JavaScript::call("qdr.backgammon.stopService");
  Shell::instance()->showIdlePopup();
}

}  // namespace bg

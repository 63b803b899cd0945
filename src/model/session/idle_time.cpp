#include "model/session/idle_time.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "room/client/room_logic.h"
#include "runtime/data/date.h"
#include "runtime/device/device.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace bg {

namespace {

/// On phones, "Session expired" shows only to players who had the game in view for this share of
/// the limit.
constexpr double SHARE_IN_VIEW = 0.9;

const PerWorld<Ref<IdleTime>> idleTime;
const PerWorld<std::optional<std::int32_t>> sessionDay;  // empty before the first session

double dateNow() {
  return World::current().clock().date().milliseconds;
}

std::int32_t today() {
  return localDay({dateNow()});
}

/// There is no session on the sign-in screen, and one with a match or a tournament must not end.
bool isSpared() {
  constexpr const char* SPARED[] = {Screens::LOGIN, Screens::GAME, Screens::TOURNAMENT_TREE};
  return std::ranges::any_of(SPARED, Screens::currentStateIs);
}

/// A guest who comes back from the messenger has its token before the profile has loaded.
bool isSigningIn() {
  return Globals->isGuest && Globals->userSocialId.empty() && !social()->getAccessToken().empty();
}

}  // namespace

void IdleTime::init() {
  *sessionDay = today();
  const std::int32_t minutes = StaticConfig->config->maxIdleTimeInMinutes;
  if (!*idleTime && minutes > 0) *idleTime = make<IdleTime>(minutes);
}

IdleTime::IdleTime(std::int32_t minutes) : limit_(minutes * 60'000.0) {
  checks_->listen(Timer::TICK, {this, &IdleTime::check});
  World::current().stage().listen(PointerEvent::CLICK, {this, &IdleTime::tapped});
  World::current().device().listen(DeviceEvent::ACTIVATE, {this, &IdleTime::returned});
  World::current().device().listen(DeviceEvent::NETWORK_CHANGE, {this, &IdleTime::networkChanged});
  App::addEventListener(AppEvent::CHANGE_STATE, {this, &IdleTime::screenChanged});
  restart();
}

bool IdleTime::isOver() {
  return *idleTime && (*idleTime)->excess() >= 0;
}

bool IdleTime::renewSession() {
  const bool isOnline = World::current().network().online();
  if (!Environment::isMobile() || !isOnline || isSigningIn()) return false;
  if (!isOver() && today() == sessionDay->value_or(today())) return false;
  Shell::instance()->resetApp();
  return true;
}

/// Far back counts like far ahead: a clock that was set back must not stop the limit for long.
double IdleTime::excess() const {
  return std::abs(dateNow() - lastTap_) - limit_;
}

void IdleTime::restart() {
  lastTap_ = dateNow();
  checks_->reset();
  checks_->start();
}

/// A limit that has passed during a match still ends the session after it.
void IdleTime::tapped() {
  if (!isOver() || !checks_->running()) restart();
}

void IdleTime::screenChanged() {
  if (Screens::currentStateIs(Screens::LOAD)) restart();
}

/// The next check comes a second later, when the device has told that it is offline, and the
/// messenger has answered a sign-in.
void IdleTime::returned() {
  if (!Environment::isMobile()) return;
  checks_->reset();
  checks_->start();
}

/// At once, or the old session's daily bonus could open and spin for a player who never sees it.
void IdleTime::networkChanged() {
  if (checks_->running()) check();
}

/// On phones, players who were away or whose device slept are not asked, but find a new session.
void IdleTime::check() {
  const bool isMobile = Environment::isMobile();
  if (!isOver() || isSpared() || (isMobile && !World::current().device().active())) return;
  const double timeInView = checks_->currentCount() * checks_->delay();
  if (isMobile && timeInView < SHARE_IN_VIEW * limit_) {
    renewSession();
    return;
  }
  checks_->stop();
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->iOS_Reset();
  service()->dispose();
  JavaScript::call("qdr.backgammon.stopService");
  Shell::instance()->showIdlePopup();
}

}  // namespace bg

#pragma once

#include "runtime/inject/inject.h"
#include "runtime/world/timer.h"

namespace bg {

/// Decides when the messenger platform is told that the player is active: after the first
/// configuration, then at a steady period while the app is in the foreground.
class MirvoActiveUserController final : public Object {
 public:
  static constexpr double MV_ACTIVE_USER_INTERVAL = 600'000;

  MirvoActiveUserController();

 private:
  void start();
  void tick();
  void activated();
  void ping();

  Inject<EventDispatcher> dispatcher_;
  const Ref<Timer> timer_ = make<Timer>(MV_ACTIVE_USER_INTERVAL);
  bool hasMissedTick_ = false;
};

}  // namespace bg

/*
 * Passes an achievement's name to the hosting page, but drops a repeated first match start in the
 * same world.
 */
#include "model/match/achievements.h"

#include "app/services/java_script.h"

#include <utility>

namespace bg {

void Achievements::publish(const Text& name) {
  static const PerWorld<bool> hasStartedMatch;
  if (name == FIRST_MATCH_STARTED && std::exchange(*hasStartedMatch, true)) return;
  JavaScript::call("qdr.backgammon.publishAchievement", name);
}

}  // namespace bg

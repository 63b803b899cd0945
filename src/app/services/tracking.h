#pragma once

#include "app/services/factory.h"
#include "app/services/kont_agent.h"

namespace bg {

/// Sends an event to both the analytics service and the game server.
inline void trackBoth(const Text& type, const Text& subType = "", const Text& subSubType = "") {
  KontAgent::trackEvent(type, subType, subSubType);
  service()->trackEvent(type, subType, subSubType);
}

}  // namespace bg

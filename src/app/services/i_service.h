#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// The game server's API, as far as the app's base asks it. Answers come as events of this object.
class IService : public EventDispatcher {
 public:
  /// Tells the game server what the player does.
  virtual void trackEvent(const Text& type, const Text& subType = "", const Text& subSubType = "",
                          std::int32_t num = 1, const Value& attr = {});
  virtual void getCoins(std::int32_t userId);
};

}  // namespace bg

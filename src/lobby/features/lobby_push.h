#pragma once

#include "lobby/features/lobby_feature.h"

namespace bg {

/// What the settings popup asks of the device's push notifications.
class LobbyPush : public LobbyFeature<LobbyPush> {
 public:
  virtual void registerForPushNotification() {}
  virtual void unregisterFromPushNotification() {}
};

}  // namespace bg

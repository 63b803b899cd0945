/*
 * Links the lobby's push switch to the Pushwoosh extension. start() installs a PushSwitch as the
 * LobbyPush instance; loggedIn() initializes push notifications and then applies the given user's
 * choice.
 */
#include "messenger/setup.h"

#include "lobby/features/lobby_push.h"
#include "messenger/extensions/pushwoosh.h"

namespace bg {

namespace {

class PushSwitch final : public LobbyPush {
 public:
  void registerForPushNotification() override { Pushwoosh::registerForPushNotification(); }
  void unregisterFromPushNotification() override { Pushwoosh::unregisterFromPushNotification(); }
};

}  // namespace

void MessengerSetup::start() {
  LobbyPush::setInstance(make<PushSwitch>());
}

void MessengerSetup::loggedIn(std::int32_t userId) {
  Pushwoosh::initPushNotification();
  Pushwoosh::followChoiceOf(userId);
}

}  // namespace bg

#pragma once

#include <cstdint>

namespace bg {

/// Push notifications: passes the device's push token on to the game server, and takes the
/// marketing source from a push that started the app.
namespace Pushwoosh {

/// Sets them up once, where the platform supports them.
void initPushNotification();
// Both do nothing before a successful set-up.
void registerForPushNotification();
void unregisterFromPushNotification();

/// Registers or unregisters, as this player has chosen in the settings.
void followChoiceOf(std::int32_t userId);

}  // namespace Pushwoosh

}  // namespace bg

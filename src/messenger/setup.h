#pragma once

#include <cstdint>

namespace bg {

/// Connects push notifications with the rest of the game.
namespace MessengerSetup {

/// Lets the settings popup switch push notifications.
void start();
/// The game server has accepted a player: sets push notifications up as that player wants them.
void loggedIn(std::int32_t userId);

}  // namespace MessengerSetup

}  // namespace bg

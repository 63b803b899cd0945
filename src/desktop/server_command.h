#pragma once

namespace bg {

/// Adds the driver's command `server ORDER`, such as `server account?level=5`. It gives the order
/// to the local server, for the game's own player, and waits for the answer.
void addServerCommand();

}  // namespace bg

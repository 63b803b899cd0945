#pragma once

namespace bg::MiniGamesSetup {

/// Drops the session's mini-games. They need no start: the first lobby loads them.
void reset();

}  // namespace bg::MiniGamesSetup

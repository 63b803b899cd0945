#pragma once

namespace bg::GameScreenSetup {

/// Registers both game screens, and the hook that reports a page closed during a match.
void start();

}  // namespace bg::GameScreenSetup

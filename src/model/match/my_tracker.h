#pragma once

namespace bg {

/// Reports to the analytics service how long two waits for the server take, and how they end: the
/// agreement on a raised bet, and the transfer of coins after a match. A wait times out after 12 s.
namespace MyTracker {

void betStarted();
void betSuccess();
void betFailed();
/// Ends a bet that still waits.
void gameEnded();

void moveCoinsStarted();
void moveCoinsFinished();

/// The hosting page is closing. Both waits go on.
void windowClosed();

}  // namespace MyTracker

}  // namespace bg

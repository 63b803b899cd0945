#pragma once

namespace bg::MatchSetup {

/// Registers what the match adds to the app.
void start();
/// Creates the session's match controller. The room client must exist.
void createGame();
/// Tears the match controller down.
void reset();

}  // namespace bg::MatchSetup

#pragma once

namespace bg::TournamentsSetup {

/// Registers the tournament components in their order, the two screens, and what the lobby and the
/// game screen ask of the tournaments. A session reset needs no call: the controller leaves its
/// tournament when any other screen is shown.
void start();

}  // namespace bg::TournamentsSetup

#pragma once

namespace bg::PopupsSetup {

/// Creates the modal shade and the app's popup managers on their layers.
void start();
/// Closes the app's popups and stops their queue.
void reset();

}  // namespace bg::PopupsSetup

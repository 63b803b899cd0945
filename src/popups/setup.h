#pragma once

namespace bg::PopupsSetup {

/// Creates the modal shade and the app's popup managers on their layers.
void start();
/// Closes the app's popups and the tip, and stops the queue.
void reset();

}  // namespace bg::PopupsSetup

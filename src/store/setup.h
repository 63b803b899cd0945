#pragma once

namespace bg::StoreSetup {

/// Starts the sale state and the purchase tracking, and registers the store's popups.
void start();
/// Forgets what belonged to the last player. The app's popups must be cleared before.
void reset();

}  // namespace bg::StoreSetup

#pragma once

#include "runtime/data/value.h"

/// Fixtures for development, shaped like the game server's replies. Each call returns a new value.
namespace bg::Mock {

/// Dice, a blessing, a gift and a mascot.
Value getVirtualItems();
/// The store's automatic opening, which is off.
Value getStoreConfig();
Value getSpecialSale();
/// A bot.
Value getOpponent();

// High or low.
Value getMiniGameConfig();
Value getMiniGameResult();

// The daily slot.
Value getSlotPrizes();
Value getSpinResult();

Value getFriendsLeaderboard();
Value getTopLeaderboard();
Value getLeaderboardUserInfo();

/// An entry of the configuration's "adproviders".
Value getOfferProviderParams();

}  // namespace bg::Mock

#pragma once

namespace bg {

class DesktopPage;

// The page functions of each feature, one file each; DesktopPage calls them all.

/// Functions whose whole effect lies outside the app, such as posting a story.
void addOutwardFunctions(DesktopPage& page);
/// The premium subscription, the like form and the other parts of the lobby's promotions.
void addPromotionFunctions(DesktopPage& page);
/// Gifts and invitations for friends.
void addFriendFunctions(DesktopPage& page);
/// The payment for coins and other products.
void addPurchaseFunction(DesktopPage& page);
/// The purchase that buys back the coins of a lost double or nothing.
void addRecoupFunction(DesktopPage& page);
/// The purchase of a virtual item with money.
void addItemFunction(DesktopPage& page);
/// The purchase of a location that the player's level has not opened yet.
void addLocationFunction(DesktopPage& page);

}  // namespace bg

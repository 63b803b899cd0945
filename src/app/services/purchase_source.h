/*
 * Holds only string constants, which are inline so that many source files can include them and
 * share one definition. They are plain pointers, so comparing two of them with == compares
 * addresses and not texts.
 */
#pragma once

namespace bg {

/// The labels of the ways into a coin purchase, for `Globals->purchaseSource`.
namespace PurchaseSource {
inline constexpr const char* VI_STORE_LOW_ON_COINS = "VI Store Low On Coins";
inline constexpr const char* MINIGAME_HILO = "Mini_HiLo";
inline constexpr const char* MINIGAME_BLACKJACK = "Mini_BlackJack";
inline constexpr const char* MINIGAME_SLOTS = "Mini_Slots";
inline constexpr const char* SLOT_MACHINE = "Slot Machine";
inline constexpr const char* TOURNAMENT_OUT_OF_COINS = "Tournament OutOfCoins";
inline constexpr const char* BUY_PANEL = "Buy Panel";
// This text and the next say "Tokens" where the names say "COINS", so search for the text when
// looking for a recorded value.
inline constexpr const char* LOW_OF_COINS_POPUP = "LowOfTokens";
inline constexpr const char* OUT_OF_COINS_POPUP = "OutOfTokens";
inline constexpr const char* RECOUP = "Recoup";
inline constexpr const char* SHOP = "Shop";
inline constexpr const char* COINS_STORE_AUTO_POPUP = "Coins Store Auto Popup";
inline constexpr const char* DROP_POTENTIAL = "Drop Potential";
inline constexpr const char* CAROUSEL_BANNER = "Carousel banner";
inline constexpr const char* SPECIAL_SALE = "Special sale";
}  // namespace PurchaseSource

}  // namespace bg

/*
 * Gives the text tags on which the code that shows a notice and the code that closes it must
 * agree. PopupManager::closePopup() compares a tag with the type of the current popup, so the
 * values have to stay distinct.
 */
#pragma once

namespace bg {

/// The tags by which notices are found and closed.
namespace PopupType {
inline constexpr const char* BET_FAIL = "BetFail";
inline constexpr const char* IDLE = "Idle";
inline constexpr const char* CONNECT_TO_ROOM = "ConnectToRoom";
// Tags are compared whole: closing by this one leaves popups tagged "WaitForOpponent" or
// "WaitAnimation" open.
inline constexpr const char* WAIT = "Wait";
inline constexpr const char* LOAD_BOARD = "LoadBoard";
inline constexpr const char* WAIT_FOR_OPPONENT = "WaitForOpponent";
inline constexpr const char* OPPONENT_LEFT = "OpponentLeft";
inline constexpr const char* IGB_NOT_ENOUGH_COINS = "IGBNotEnoughCoins";
inline constexpr const char* RESIGN = "Resign";
inline constexpr const char* OPPONENT_DONT_HAVE_ENOUGH_COINS = "OpponentDontHaveEnoughCoins";
inline constexpr const char* WAIT_ANIMATION = "WaitAnimation";
inline constexpr const char* SPECIAL_BONUS = "SpecialBonus";
inline constexpr const char* PURCHASE_SUCCESS = "PurchaseSuccess";
inline constexpr const char* PURCHASE_FAIL = "PurchaseFail";
inline constexpr const char* NO_INTERNET_CONNECTION = "NoInternetConnection";
inline constexpr const char* OOPS = "Oops";
inline constexpr const char* MIRVO_LOGIN_FAIL = "MirvoLoginFail";
inline constexpr const char* YOU_START = "YouStart";
inline constexpr const char* OPPONENT_START = "OpponentStart";
}  // namespace PopupType

}  // namespace bg

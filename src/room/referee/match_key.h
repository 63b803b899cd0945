/*
 * Names the entries of the shared state, so that whoever stores one and whoever checks it use the
 * same text. Referee::admit compares an entry's key with these constants and applies the rule for
 * it; keys that have no rule there, such as SEND_DICE or BOARD_STATE, are admitted as they are.
 */
#pragma once

/// The keys of a match's shared state.
namespace bg::MatchKey {

inline constexpr const char* SEED = "seed";
inline constexpr const char* ROLL = "roll";
inline constexpr const char* MOVE = "move";
inline constexpr const char* WIN_TYPE = "winType";
inline constexpr const char* BOARD_STATE = "boardState";
inline constexpr const char* OP_SERVICE = "opService";
inline constexpr const char* BOT_LOSE = "botLose";

// An offer carries the proposed cube, and the answer the resulting one: after an offer of 4,
// DOUBLE must hold 4 and BEAVER 8. The _bot keys count in single-player matches only.
inline constexpr const char* OFFER_DOUBLE = "offerDouble";
inline constexpr const char* OFFER_DOUBLE_BOT = "offerDouble_bot";
inline constexpr const char* DOUBLE = "double";
inline constexpr const char* DOUBLE_BOT = "double_bot";
inline constexpr const char* BEAVER = "beaver";
inline constexpr const char* REJECT = "reject";
inline constexpr const char* REJECT_VALUE = "rejectDouble";  ///< the value of every REJECT entry

inline constexpr const char* SEND_DICE = "sendDice";
inline constexpr const char* SEND_CUP = "sendCup";
inline constexpr const char* SEND_MASCOT = "sendMascot";
inline constexpr const char* SEND_GIFT = "sendGift";
inline constexpr const char* REMOVE_DICE = "removeDice";
inline constexpr const char* REMOVE_CUP = "removeCup";
inline constexpr const char* REMOVE_MASCOT = "removeMascot";

inline constexpr const char* BET = "bet";
inline constexpr const char* SET_BALANCE = "setBalance";
inline constexpr const char* OPPONENT_ID = "opponentId";
inline constexpr const char* OP_NAME = "opName";
inline constexpr const char* MATCHING_TYPE = "matchingType";
inline constexpr const char* BOT_COINS = "botCoins";

}  // namespace bg::MatchKey

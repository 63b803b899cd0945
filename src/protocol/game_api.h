/*
 * Defines the messages of the game interface as plain structs, each followed by a MESSAGE line
 * that fixes its id and the order of its fields. Code that handles messages of any class, such as
 * getMethodParameters, sees the fields only through that line. Callbacks and the game's answers
 * meet in API_Transaction, which carries one callback and a list of messages. API_Message is no
 * message itself: it has no id and only holds key strings.
 */
#pragma once

#include "protocol/records.h"

namespace bg {

// The messages between the match container and the game: "Do" goes from the game to the container,
// "Got" the other way. Some also travel to the server and back.

/// The keys in API_GotCustomInfo and API_GotUserInfo.
struct API_Message {
  // The quoted text is what has to match the key of an InfoEntry; the constant's name is local to
  // the program. Container settings carry the prefix CONTAINER_, while the user keys below do not.
  static constexpr const char* CUSTOM_INFO_KEY_canBet = "CONTAINER_canBet";
  static constexpr const char* CUSTOM_INFO_KEY_logoFullUrl = "CONTAINER_logoFullUrl";
  static constexpr const char* CUSTOM_INFO_KEY_secondsPerMatch = "CONTAINER_secondsPerMatch";
  static constexpr const char* CUSTOM_INFO_KEY_secondsPerMove = "CONTAINER_secondsPerMove";
  static constexpr const char* CUSTOM_INFO_KEY_gameHeight = "CONTAINER_gameHeight";
  static constexpr const char* CUSTOM_INFO_KEY_gameWidth = "CONTAINER_gameWidth";
  static constexpr const char* CUSTOM_INFO_KEY_gameFrameRate = "CONTAINER_gameFrameRate";
  static constexpr const char* CUSTOM_INFO_KEY_myUserId = "CONTAINER_myUserId";
  static constexpr const char* CUSTOM_INFO_KEY_isPause = "CONTAINER_isPause";
  static constexpr const char* CUSTOM_INFO_KEY_isFocusInChat = "CONTAINER_isFocusInChat";
  static constexpr const char* CUSTOM_INFO_KEY_i18n = "CONTAINER_i18n";
  static constexpr const char* CUSTOM_INFO_KEY_reflection = "CONTAINER_reflection";
  static constexpr const char* CUSTOM_INFO_KEY_checkThrowingAnError =
      "CONTAINER_checkThrowingAnError";
  static constexpr const char* CUSTOM_INFO_KEY_isBack = "CONTAINER_isBack";
  static constexpr const char* CUSTOM_INFO_KEY_isInReview = "CONTAINER_isInReview";
  static constexpr const char* USER_INFO_KEY_name = "name";
  static constexpr const char* USER_INFO_KEY_avatar_url = "avatar_url";
  static constexpr const char* USER_INFO_KEY_supervisor = "supervisor";
  static constexpr const char* USER_INFO_KEY_credibility = "credibility";
  static constexpr const char* USER_INFO_KEY_game_rating = "game_rating";
  static constexpr const char* USER_INFO_KEY_tokensBet = "tokensBet";
};

/// Ends a transaction, and names the callback that it answers.
struct API_DoFinishedCallback {
  Text callbackName;
  std::int32_t msgNum = 0;
};
MESSAGE(-128, API_DoFinishedCallback, callbackName, msgNum)

/// The game's first message, once.
struct API_DoRegisterOnServer {};
// Without fields, __VA_OPT__ in MESSAGE drops the comma before the field list, and
// getMethodParametersNum gives 0.
MESSAGE(-127, API_DoRegisterOnServer)

struct API_DoTrace {
  Text name;
  Value message;
};
MESSAGE(-126, API_DoTrace, name, message)

struct API_GotKeyboardEvent {
  bool isKeyDown = false;
  std::int32_t charCode = 0;
  std::int32_t keyCode = 0;
  std::int32_t keyLocation = 0;
  bool altKey = false;
  bool ctrlKey = false;
  bool shiftKey = false;
};
MESSAGE(-125, API_GotKeyboardEvent, isKeyDown, charCode, keyCode, keyLocation, altKey, ctrlKey,
        shiftKey)

/// Settings of the container for the game; see the keys above.
struct API_GotCustomInfo {
  List<InfoEntry> infoEntries;
};
MESSAGE(-124, API_GotCustomInfo, infoEntries)

struct API_GotUserInfo {
  std::int32_t userId = 0;
  List<InfoEntry> infoEntries;
};
MESSAGE(-123, API_GotUserInfo, userId, infoEntries)

struct API_GotUserDisconnected {
  std::int32_t userId = 0;
};
MESSAGE(-122, API_GotUserDisconnected, userId)

struct API_GotMatchStarted {
  std::int32_t msgNum = 0;
  List<std::int32_t> allPlayerIds;
  List<std::int32_t> finishedPlayerIds;
  List<ServerEntry> serverEntries;
};
// allPlayerIds and finishedPlayerIds have the same type, so swapping them in this line would
// compile and exchange the two lists for the receiver.
MESSAGE(-121, API_GotMatchStarted, msgNum, allPlayerIds, finishedPlayerIds, serverEntries)

struct API_GotMatchEnded {
  std::int32_t msgNum = 0;
  List<std::int32_t> finishedPlayerIds;
};
MESSAGE(-120, API_GotMatchEnded, msgNum, finishedPlayerIds)

struct API_GotStateChanged {
  std::int32_t msgNum = 0;
  // When stored with addEntry, an entry with neither a value nor visibleToUserIds removes its key;
  // one without a value but with a list of users stays in the dictionary.
  List<ServerEntry> serverEntries;
};
MESSAGE(-119, API_GotStateChanged, msgNum, serverEntries)

/// Stores at once, outside of transactions.
struct API_DoStoreState {
  List<UserEntry> userEntries;
  List<RevealEntry> revealEntries;
};
MESSAGE(-118, API_DoStoreState, userEntries, revealEntries)

struct API_DoAllStoreState {
  List<UserEntry> userEntries;
};
MESSAGE(-117, API_DoAllStoreState, userEntries)

struct API_DoAllEndMatch {
  List<PlayerMatchOver> finishedPlayers;
};
MESSAGE(-116, API_DoAllEndMatch, finishedPlayers)

/// -1 ms means no time limit.
struct API_DoAllSetTurn {
  std::int32_t userId = 0;
  // The default is -1, not 0 as for the other numbers here, so a message with only userId set
  // leaves the turn unlimited; a limit of 30 seconds would be 30000.
  std::int32_t milliSecondsInTurn = -1;
};
MESSAGE(-115, API_DoAllSetTurn, userId, milliSecondsInTurn)

struct API_DoAllSetMove {};
// The id is positive, and the sign counts: -4 belongs to API_Got_no_available_moves.
MESSAGE(4, API_DoAllSetMove)

struct API_DoAllRevealState {
  List<RevealEntry> revealEntries;
};
MESSAGE(-114, API_DoAllRevealState, revealEntries)

struct API_DoAllShuffleState {
  // Keys are Values and not Text, as in UserEntry and ServerEntry, so a key need not be a string.
  List<Value> keys;
};
MESSAGE(-113, API_DoAllShuffleState, keys)

/// The server answers with a state change that holds a random integer under the key.
struct API_DoAllRequestRandomState {
  Value key;
  bool isSecret = false;
};
MESSAGE(-112, API_DoAllRequestRandomState, key, isSecret)

struct API_DoAllFoundHacker {
  std::int32_t userId = 0;
  Text errorDescription;
};
MESSAGE(-111, API_DoAllFoundHacker, userId, errorDescription)

struct API_DoAllRequestStateCalculation {
  List<Value> keys;
};
MESSAGE(-110, API_DoAllRequestStateCalculation, keys)

struct API_GotRequestStateCalculation {
  // The same field in API_DoAllStoreStateCalculation links a result to the request that asked for
  // it.
  std::int32_t requestId = 0;
  List<ServerEntry> serverEntries;
};
MESSAGE(-109, API_GotRequestStateCalculation, requestId, serverEntries)

struct API_DoAllStoreStateCalculation {
  std::int32_t requestId = 0;
  List<UserEntry> userEntries;
};
MESSAGE(-108, API_DoAllStoreStateCalculation, requestId, userEntries)

struct API_DoConnectedSetScore {
  std::int32_t score = 0;
};
MESSAGE(-107, API_DoConnectedSetScore, score)

struct API_DoConnectedEndMatch {
  bool didWin = false;
};
MESSAGE(-106, API_DoConnectedEndMatch, didWin)

/// The game's answer to one callback, applied atomically.
struct API_Transaction {
  // A Record can hold messages of different classes, so the class is known only at run time,
  // through type().
  Record callback;
  List<Record> messages;
};
// The class name lacks the Do of the game's other messages, so isRequest has to compare this id
// and cannot go by the handler name.
MESSAGE(-84, API_Transaction, callback, messages)

}  // namespace bg

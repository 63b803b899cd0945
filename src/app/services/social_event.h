/*
 * Carries an answer of the social network as an event: the type string tells what happened, and
 * data holds the payload, which is null unless one is given. A Promise hands such an event to its
 * success or error callback. The other declarations are the record of a friend and the texts that
 * label shares, gifts and app events.
 */
#pragma once

#include "runtime/core/event.h"
#include "runtime/data/record.h"

namespace bg {

/// An answer of the social network.
class SocialEvent final : public Event {
 public:
  static constexpr const char* LOGIN_SUCCESS = "LoginSuccess";
  static constexpr const char* LOGIN_FAILED = "LoginFailed";
  static constexpr const char* LOGIN_CANCELED = "LoginCanceled";
  // Listeners are matched by this exact text, which is spelled differently from the name, so use
  // the constant instead of typing the text again.
  static constexpr const char* RESPONSE = "Responce";
  static constexpr const char* RESPONSE_FAILED = "ResponceFailed";
  static constexpr const char* PERMISSION_SUCCESS = "PermissioSuccess";
  static constexpr const char* PERMISSION_FAILED = "PermissionFailed";

  explicit SocialEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  // Being const, the payload stays the same for each listener that receives the event.
  const Value data;
};

struct Friend {
  Text id;  ///< on the social network
  Text name;
  Text picture;  ///< its address
  bool installedApp = false;
};
// The members are repeated here by name, so renaming one in the struct needs the same change in
// this list.
FIELDS(Friend, id, name, picture, installedApp)

/// Analytics labels: where a share began.
namespace ShareSource {
inline constexpr const char* CONGRATULATIONS = "congratulation";
inline constexpr const char* BOARD_UNLOCK = "unlock board";
inline constexpr const char* MINI_GAMES = "mini games";
inline constexpr const char* GAME_SCORE = "game score panel";
inline constexpr const char* PLAYED_IN = "played in";
}  // namespace ShareSource

/// Analytics labels: where the sending of gifts or invitations began.
namespace SendGiftSource {
inline constexpr const char* TAB = "tab";
inline constexpr const char* FRIENDS_BAR = "friends bar";
inline constexpr const char* POPUP = "popup";
}  // namespace SendGiftSource

/// The event names for App::trackFacebookAppEvent().
namespace FacebookAppEvent {
// Renaming a constant here stays inside the program, but changing its text changes the name under
// which the event is reported.
inline constexpr const char* VISIT = "Visit";
inline constexpr const char* IS_ENGAGED = "Is engaged";
inline constexpr const char* LEVEL_ACHIEVED = "Levels achieved";
inline constexpr const char* INVITE = "Invite";
inline constexpr const char* SEND_GIFTS = "Request: Gift";
inline constexpr const char* INVITE_FRIEND_TO_PLAY = "Request: Play with friends";
inline constexpr const char* FTD = "FTD";
inline constexpr const char* INITITATED_CHECKOUT = "Initiated checkout";
inline constexpr const char* PURCHASE = "Purchase";
inline constexpr const char* PURCHASE_CANCELED = "Purchase canceled";
}  // namespace FacebookAppEvent

}  // namespace bg

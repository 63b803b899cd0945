/*
 * Adapts the shared friend picker to invitations, with its own labels, configuration section and
 * analytics. The simple events all go through track, which varies only the label, while
 * trackSocialEvent reports each confirmed friend separately.
 */
#include "social/pickers/invite_friends_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/tracking.h"
#include "config/static_config.h"

namespace bg {

Ref<InviteFriendsPopup> InviteFriendsPopup::getInstance() {
  static const PerWorld<InviteFriendsPopup> popup;
  return &*popup;
}

InviteFriendsPopup::InviteFriendsPopup()
    : BaseFreeGiftsAndInvitePopup({.popupName = "inviteFriendsPopup",
                                   .sendLabel = "Invite Friends",
                                   .items = "requests",
                                   .listsPlayers = false,
                                   .hasIcon = false}) {}

// The null value outside the web and local editions tells the base class not to open the picker.
Value InviteFriendsPopup::configSection() const {
  return Environment::isWebOrLocal() ? StaticConfig->config->inviteFriends : Value();
}

// invitedUserId is empty for a friend without a user id.
void InviteFriendsPopup::trackSocialEvent(const FriendItem& item) {
  service()->trackEvent("social", "Invite friends", Globals->sendGiftSource, 1,
                        Dict{{"userId", Globals->userId}, {"invitedUserId", item.id()}});
}

void InviteFriendsPopup::track(const char* label) {
  KontAgent::trackEvent("New Users", "Invite Friends Tab", label, 1);
}

}  // namespace bg

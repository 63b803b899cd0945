/*
 * Connects the social popups to the popup queue and clears the session's social state. start only
 * registers makers, which create or fetch a popup when they are invoked.
 */
#include "social/setup.h"

#include "app/edition/environment.h"
#include "app/popup_queue.h"
#include "social/friends_bar/leaderboard.h"
#include "social/gifts/collect_gifts_popup.h"
#include "social/gifts/mirvo_send_gifts_popup.h"
#include "social/leaderboard/moved_up_notices.h"
#include "social/pickers/free_gifts_popup.h"
#include "social/pickers/invite_friends_popup.h"
#include "social/shares/share.h"

namespace bg::SocialSetup {

namespace {

/// The pickers need a hosting page; the mobile edition has the messenger's popup in their place.
template <class Picker>
void addPicker(const char* queueType, const char* messengerType) {
  // The maker outlives this call, so it captures messengerType by value. It checks the edition
  // each time it runs; mobile gets a new popup per request, other editions the picker's shared
  // instance.
  PopupQueue::setMaker(queueType, [messengerType](const PopupData&) -> Ref<Container> {
    if (Environment::isMobile()) return make<MirvoSendGiftsPopup>(messengerType);
    return Picker::getInstance();
  });
}

}  // namespace

void start() {
  PopupQueue::setMaker(PopupData::COLLECT_GIFTS,
                       [](const PopupData&) { return make<CollectGiftsPopup>(); });
  addPicker<FreeGiftsPopup>(PopupData::FREE_GIFTS, MirvoSendGiftsPopup::SEND_GIFTS);
  addPicker<InviteFriendsPopup>(PopupData::INVITE_FRIENDS, MirvoSendGiftsPopup::INVITE_FRIENDS);
  // Mobile does not start these notices.
  if (!Environment::isMobile()) MovedUpNotices::instance()->start();
}

void reset() {
  Leaderboard::dispose();
  Share::clearShares();
}

}  // namespace bg::SocialSetup

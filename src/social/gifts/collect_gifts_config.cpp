/*
 * Holds the gifts to collect and adds their senders' names and pictures. `init` replaces the list
 * and looks up the senders; `gotSenders` or `lookupFailed` then finishes it. These paths end in
 * COMPLETE, which `init` itself raises when there is nobody to look up, so listeners have to be
 * added before it is called.
 */
#include "social/gifts/collect_gifts_config.h"

#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"

namespace bg {

Ref<CollectGiftsConfig> CollectGiftsConfig::instance() {
  static const PerWorld<CollectGiftsConfig> config;
  return &*config;
}

void CollectGiftsConfig::init(const Value& reply) {
  Promise::cleanPromises(this);  // the look-up of an earlier list
  items_ = fromJson<List<ReceivedGift>>(reply["gifts"]).items();
  auto senders = List<Text>::make();
  for (ReceivedGift& gift : items_) {
    if (gift.isInvite) {
      gift.fbName = gift.invitedUserName;
      gift.fbPicture = gift.invitedUserPicture;
    } else if (!gift.senderSiteId.empty()) {
      senders.add(gift.senderSiteId);
    }
  }
  if (senders.empty()) return dispatch(Event(COMPLETE));

  const std::int32_t size = Environment::isPhone() ? 78 : 52;
  social()->getUsersInfo(senders, size, size,
                         Promise::addPromise(this, {this, &CollectGiftsConfig::gotSenders},
                                             {this, &CollectGiftsConfig::lookupFailed}));
}

void CollectGiftsConfig::gotSenders(const SocialEvent& answer) {
  for (const Friend& sender : answer.data.as<List<Friend>>()) {
    for (ReceivedGift& gift : items_) {
      if (gift.senderSiteId != sender.id) continue;
      // Only gaps are filled, so an invitation keeps the name and picture from the reply.
      if (gift.fbName.empty()) gift.fbName = sender.name;
      if (gift.fbPicture.empty()) gift.fbPicture = sender.picture;
    }
  }
  for (ReceivedGift& gift : items_) {
    if (gift.fbName.empty()) fillFromOtherGifts(gift);
  }
  // Has to follow the loop above, since it drops the gifts that are still nameless.
  std::erase_if(items_, [](const ReceivedGift& gift) { return gift.fbName.empty(); });
  dispatch(Event(COMPLETE));
}

// Helps when the answer lacks a sender whose name another gift, such as an invitation, carries.
// Name and picture are sought separately and may come from different gifts.
void CollectGiftsConfig::fillFromOtherGifts(ReceivedGift& gift) const {
  const auto firstOfSender = [&](Text ReceivedGift::*field) -> Text {
    for (const ReceivedGift& other : items_) {
      if (other.senderSiteId == gift.senderSiteId && !(other.*field).empty()) return other.*field;
    }
    return "";
  };
  gift.fbName = firstOfSender(&ReceivedGift::fbName);
  gift.fbPicture = firstOfSender(&ReceivedGift::fbPicture);
}

// Empties the list, invitations included, but still raises COMPLETE so that a waiting listener can
// go on.
void CollectGiftsConfig::lookupFailed() {
  items_.clear();
  dispatch(Event(COMPLETE));
}

}  // namespace bg

#pragma once

#include "runtime/core/event.h"
#include "runtime/data/record.h"

#include <vector>

namespace bg {

class SocialEvent;

/// A gift that waits to be collected.
struct ReceivedGift {
  Value id;
  Text image;
  Text name;
  Value itemId;
  Text senderSiteId;  ///< the sender's social id
  std::int32_t amount = 0;
  bool isInvite = false;  ///< rewards an accepted invitation
  Text invitedUserName;
  Text invitedUserPicture;
  // What its row shows; filled by CollectGiftsConfig.
  Text fbName;
  Text fbPicture;

  bool isCoins() const { return name.find("coins") != Text::npos; }
};
FIELDS(ReceivedGift, id, image, name, itemId, senderSiteId, amount, isInvite, invitedUserName,
       invitedUserPicture)

/// The player's gifts, with their senders' names and pictures from the social network.
class CollectGiftsConfig final : public EventDispatcher {
 public:
  static constexpr const char* COMPLETE = "complete";

  static Ref<CollectGiftsConfig> instance();

  /// Takes the reply of "getUserGifts", and raises COMPLETE when the senders are known.
  void init(const Value& reply);
  const std::vector<ReceivedGift>& items() const { return items_; }

 private:
  void gotSenders(const SocialEvent& answer);
  void lookupFailed();
  void fillFromOtherGifts(ReceivedGift& gift) const;

  std::vector<ReceivedGift> items_;
};

}  // namespace bg

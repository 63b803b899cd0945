#pragma once

#include "social/pickers/base_free_gifts_and_invite_popup.h"

namespace bg {

/// The picker that invites friends who do not have the game.
class InviteFriendsPopup final : public BaseFreeGiftsAndInvitePopup {
 public:
  static Ref<InviteFriendsPopup> getInstance();
  InviteFriendsPopup();

 private:
  Value configSection() const override;
  void onAssetClick() override { track("clicks"); }
  void trackSend(std::size_t) override { track("invite clicks"); }
  void trackDeselect() override { track("deselect"); }
  void trackSendingGift() override { track("invitation sent"); }
  void trackSocialEvent(const FriendItem& item) override;
  static void track(const char* label);
};

}  // namespace bg

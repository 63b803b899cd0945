#pragma once

#include "social/pickers/base_free_gifts_and_invite_popup.h"

namespace bg {

/// The picker that sends a free gift to friends with or without the game.
class FreeGiftsPopup final : public BaseFreeGiftsAndInvitePopup {
 public:
  static Ref<FreeGiftsPopup> getInstance();
  FreeGiftsPopup();

 private:
  Value configSection() const override;
  void trackDisplay() override;
  void trackSend(std::size_t selected) override;
  void trackDeselect() override;
  void trackSendingGift() override;
  void trackSocialEvent(const FriendItem& item) override;
};

}  // namespace bg

#pragma once

#include "social/lists/list_popup.h"

#include <vector>

namespace bg {

class BGLoaderEvent;
class ListRow;
class RowList;

struct MirvoSendGiftsFriend : Friend {
  bool selected = false;
};

/// Lets a messenger player send gifts to contacts who have the game and got none today.
class MirvoSendGiftsPopup final : public ListPopup {
 public:
  // The two types differ only in their title.
  static constexpr const char* SEND_GIFTS = "SendGifts";
  static constexpr const char* INVITE_FRIENDS = "InviteFriends";

  explicit MirvoSendGiftsPopup(const Text& popupType);
  ~MirvoSendGiftsPopup() override;
  void init() override;
  void dispose() override;

 private:
  void gotContacts(const SocialEvent& answer);
  void gotRecipients(const BGLoaderEvent& result);
  void showLists();
  void showContacts();
  void showSelected();
  void toggle(const Ref<ListRow>& row);
  void selectAll();
  void send();

  std::vector<MirvoSendGiftsFriend> contacts_;
  std::vector<Ref<ListRow>> rows_;  // those that the search shows
  Ref<RowList> contactList_;
  Ref<RowList> selectedList_;
  bool selectsAll_ = true;  // what the next tap on Select All does
};

}  // namespace bg

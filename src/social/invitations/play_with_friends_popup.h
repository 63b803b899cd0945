#pragma once

#include "social/invitations/invitation.h"
#include "social/lists/list_popup.h"

#include <vector>

namespace bg {

class BGLoaderEvent;
class ListRow;
class PlayWithFriendsListItem;
class RowList;

/// Lets the player choose a friend and invite them to a private match. Raises
/// AppEvent::SEND_INVITATION when the game server has taken the invitation.
class PlayWithFriendsPopup final : public ListPopup {
 public:
  PlayWithFriendsPopup();
  ~PlayWithFriendsPopup() override;
  void init() override;

 private:
  void gotPermissions(const SocialEvent& answer);
  void askForPermission();
  void permissionGranted();
  void loadFriends();

  void gotFriends(const SocialEvent& answer);
  void wireSearch();
  void showPlaceholder();
  void searchFocused();
  void search();
  void showMatches();
  void select(const Ref<ListRow>& row);

  void send();
  void setSending(bool sending);
  void finishSend();
  void gotSendResult(const BGLoaderEvent& result);

  Ref<RowList> list_;
  std::vector<Ref<PlayWithFriendsListItem>> rows_;  // all friends, sorted
  Ref<PlayWithFriendsListItem> selected_;
  Text searchText_ = "";
  TextFormat placeholderFormat_;
  bool isPermissionAsked_ = false;
  bool isSending_ = false;
  SentInvitation invitation_;
};

}  // namespace bg

/*
 * Draws one friend's row with a striped background, a shortened name and an avatar, and lets the
 * whole row act as a single tap target.
 */
#include "social/invitations/play_with_friends_list_item.h"

#include "app/edition/environment.h"
#include "social/lists/names.h"

namespace bg {

PlayWithFriendsListItem::PlayWithFriendsListItem(Friend person, std::size_t position)
    : friend_(std::move(person)), position_(position) {
  setHandCursor(true);
  setChildrenEnabled(false);
}

void PlayWithFriendsListItem::init() {
  constexpr std::size_t NAME_LIMIT = 25;
  stripe(position_);
  ui.get<DisplayObject>("lighter")->detach();
  ui.text("user_name", Names::shorten(friend_.name, NAME_LIMIT));
  // The row stores no selection, so each run of init() starts it unmarked.
  setSelected(false);
  loadAvatar();
}

void PlayWithFriendsListItem::loadAvatar() {
  ui.avatar("user_avatar", Environment::isPhone() ? 32 : 26, friend_.picture);
}

}  // namespace bg

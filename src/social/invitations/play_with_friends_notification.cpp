/*
 * Shows the invitation banner and passes on the player's answer. One instance is reused, so
 * configurate() must supply the inviter and match before each showing; accept() then sends the
 * stored match string with the application event.
 */
#include "social/invitations/play_with_friends_notification.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"

#include <algorithm>

namespace bg {

Ref<PlayWithFriendsNotification> PlayWithFriendsNotification::getInstance() {
  static const PerWorld<PlayWithFriendsNotification> banner;
  return &*banner;
}

PlayWithFriendsNotification::PlayWithFriendsNotification() : ui(assets()->newInviteNotification()) {
  add(ui.art());
  ui.text("txt", I18n::getVar("Do you want to play?"));
  ui.button("close_btn", "friendsInviteNotification.closeBtn",
            {this, [this] { dispatch(Event(CLOSE_NOTIFICATION)); }});
  ui.button("play_btn", "friendsInviteNotification.playBtn", I18n::getVar("Play Now"),
            {this, &PlayWithFriendsNotification::accept});
  avatar_ = ui.avatar("user_avatar", Environment::isPhone() ? 146 : 54);
}

void PlayWithFriendsNotification::configurate(std::int32_t userId, const Text& fbId,
                                              const Text& fbPic, const Text& matchString) {
  userId_ = userId;
  fbId_ = fbId;
  matchString_ = matchString;
  avatar_->load("");  // the previous inviter's picture must not show meanwhile
  avatar_->load(fbPic);
}

void PlayWithFriendsNotification::setBarWidth(double width) {
  const auto bar = ui.find("bar");
  // Art without a bar is left where it is.
  if (!bar) return;
  constexpr double MARGIN = 10;
  const auto closeBtn = ui.get<Button>("close_btn");
  // With the close button at 700, 30 wide, the art needs 740. On a page of 600 it moves left by
  // 140 and the bar grows to 740; on a page of 800 the shift is 0, which also undoes an earlier
  // one.
  const double outside = std::max(0.0, closeBtn->x() + closeBtn->width() + MARGIN - width);
  ui.art()->setX(-outside);
  bar->setWidth(width + outside);
}

void PlayWithFriendsNotification::accept() {
  App::dispatchEvent(AppEvent::INVITATION_ACCEPTED, Dict{{"matchString", matchString_}});
}

}  // namespace bg

#include "shell/lobby_invitations.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "lobby/start/quick_play.h"
#include "lobby/start/start_popups.h"
#include "lobby/view/lobby_view.h"
#include "model/player/my_wallet.h"
#include "popups/popup_controller.h"
#include "popups/tutorial/tutorial.h"
#include "room/client/invite.h"
#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "shell/state_lobby.h"
#include "social/invitations/play_with_friends_notification.h"
#include "social/invitations/play_with_friends_popup.h"

#include <algorithm>

namespace bg {

namespace {

constexpr const char* ANALYTICS = "PlayWithFriends";
constexpr double MEETING_SECONDS = 3;

}  // namespace

LobbyInvitations::LobbyInvitations(const Ref<StateLobby>& lobby)
    : lobby_(lobby), layer_(lobby->view()->layers().inviteNotification) {
  layer_->setVisible(false);
  if (const Ref<Button> button = lobby->view()->buttons().inviteFriends) {
    ui.on(button, PointerEvent::CLICK, {this, &LobbyInvitations::buttonTapped});
  }
  ui.onApp(AppEvent::SEND_INVITATION, {this, &LobbyInvitations::sent});
  ui.onApp(AppEvent::INVITATION_ACCEPTED, {this, &LobbyInvitations::accept});
  ui.onService(BGLoaderEvent::INVITATION_RECIEVED, {this, &LobbyInvitations::received});
  ui.onService(BGLoaderEvent::INVITATION_ANSWER_SUCCESS, {this, &LobbyInvitations::answered});
  ui.onService(BGLoaderEvent::INVITATION_ANSWER_FAILED, {this, &LobbyInvitations::answered});
  ui.onService(BGLoaderEvent::INVITATION_UPDATED, {this, &LobbyInvitations::updated});
  ui.on(lobby->stage(), DisplayEvent::RESIZE, {this, &LobbyInvitations::placeBanner});
  if (!Globals->isGuest) service()->getInvitation();
}

bool LobbyInvitations::canPlayWithFriend() {
  Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, Tutorial::INVITE_BTN);
  const Ref<Level> level = Level::getInviteLevel();
  if (level->canPlay(MyWallet::instance()->currentBalance())) return true;
  lobby_.lock()->showCoinsNotice(*level);
  return false;
}

// Inviting.

void LobbyInvitations::buttonTapped() {
  if (StaticConfig->my_user->params.is_suspected) return;
  if (Globals->isGuest) return Shell::instance()->openLoginPopup();
  if (!canPlayWithFriend()) return;
  KontAgent::trackEvent(ANALYTICS, "Click");
  Display::exitFullScreen();
  lobby_.lock()->view()->msm()->showPopup(make<PlayWithFriendsPopup>(), {.background = true});
}

void LobbyInvitations::sent(const AppEvent& event) {
  const auto invitation = event.data.as<SentInvitation>();
  const Ref<StateLobby> lobby = lobby_.lock();
  lobby->view()->msm()->clear();
  if (!canPlayWithFriend()) return;
  Invite->start(/*invited=*/false, invitation.matchString, invitation.recipient,
                invitation.userpic);
  lobby->play(Level::getInviteLevel(), invitation.matchString);
  meet();
}

// Being invited.

void LobbyInvitations::received(const BGLoaderEvent& result) {
  const auto invitation = fromJson<ReceivedInvitation>(result.data);
  if (invitation.invitor == 0) return;
  invitation_ = invitation;
  const Ref<PlayWithFriendsNotification> banner = PlayWithFriendsNotification::getInstance();
  layer_->setVisible(true);
  placeBanner();
  layer_->add(banner);
  banner->configurate(invitation.invitor, invitation.invitorSiteUserId, invitation.invitorImage,
                      invitation.matchString);
  ui.on(banner, PlayWithFriendsNotification::CLOSE_NOTIFICATION,
        {this, &LobbyInvitations::decline});
  KontAgent::trackEvent(ANALYTICS, "Show invite");
  meet();
}

void LobbyInvitations::placeBanner() {
  if (!layer_->visible()) return;
  PlayWithFriendsNotification& banner = *PlayWithFriendsNotification::getInstance();
  if (Environment::isPhone()) return banner.moveTo(0, 0);
  const Rect port = DisplayPort::instance()->portBox();
  const double width =
      Environment::isMirvo() ? port.width : std::min(port.width, DisplayPort::DEFAULT_WIDTH);
  banner.moveTo(-width / 2, port.y);
  banner.setBarWidth(width);
}

/// Two friends who have invited each other wait at a table each, until the one with the greater id
/// goes to the other's. That table may open later than the invitation comes, or never: the player
/// looks for it until the own search ends.
void LobbyInvitations::meet() {
  meeting_.cancel();
  const bool isMutual = lobby_.lock()->isSearching() && Invite->isInvitor &&
                        Invite->vsFbFriendId == invitation_.invitorSiteUserId;
  if (!isMutual || Globals->userId < invitation_.invitor) return;
  if (!QuickPlay::getInstance()->joinFriend(invitation_.matchString)) {
    meeting_ = ui.later(MEETING_SECONDS, {this, &LobbyInvitations::meet});
    return;
  }
  closeBanner();
  service()->answerOnInvitation(true);
}

/// Without enough coins the invitation stays open, while the player buys some.
void LobbyInvitations::accept() {
  if (!canPlayWithFriend()) return;
  closeBanner();
  StartPopups(lobby_.lock()->view()->msm()).showWait("Please wait");
  ui.answer().begin({this, &LobbyInvitations::stopWaiting});
  service()->answerOnInvitation(true);
  KontAgent::trackEvent(ANALYTICS, "Clicked play now");
}

void LobbyInvitations::decline() {
  closeBanner();
  service()->answerOnInvitation(false);
  playPopups();
}

/// Those that made way for the invitation: the next lobby entry may come too late for the daily
/// bonus.
void LobbyInvitations::playPopups() {
  if (lobby_.lock()->isSearching()) return;
  PopupController::getInstance()->loadQueue();
  PopupController::getInstance()->playQueue();
}

/// Any reply may carry a pushed "upd_inv_status", so that of a refusal must not start a match. Nor
/// does an answer to a player who is on the way into one already, by `meet` or by the page.
void LobbyInvitations::answered(const BGLoaderEvent& result) {
  const Ref<StateLobby> lobby = lobby_.lock();
  if (!fromJson<bool>(result.request["accept"]) || lobby->isSearching()) return;
  const auto matchString = fromJson<Text>(result.data["events"]["upd_inv_status"]["match_string"]);
  if (!fromJson<bool>(result.data["success"]) || matchString.empty()) return ui.answer().giveUp();
  ui.answer().end();
  Invite->start(/*invited=*/true, matchString, nullptr, nullptr);
  lobby->play(Level::getInviteLevel(), matchString);
}

/// The notice of a match that is starting has the same type.
void LobbyInvitations::stopWaiting() {
  const Ref<StateLobby> lobby = lobby_.lock();
  if (lobby->isSearching()) return;
  lobby->view()->msm()->closePopup(PopupType::WAIT);
  playPopups();
}

void LobbyInvitations::updated(const BGLoaderEvent& update) {
  if (!layer_->visible()) return;
  const auto matchString = fromJson<Text>(update.data["match_string"]);
  if (matchString != PlayWithFriendsNotification::getInstance()->matchString()) return;
  closeBanner();
  playPopups();
}

void LobbyInvitations::closeBanner() {
  layer_->setVisible(false);
  layer_->removeAll();
}

void LobbyInvitations::dispose() {
  ui.dispose();
  closeBanner();
}

}  // namespace bg

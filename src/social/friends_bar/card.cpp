/*
 * Builds the cards of the friends bar: a player's card with a gift button, an invitation to one
 * friend, and a blank filler that leads to the friend picker. `Card::create` picks the class; the
 * shared base takes the art, keeps its own copy of the user and finds the avatar. As that copy is
 * constant, a new level or balance needs a new card. Building a card loads no picture: that waits
 * for `loadAvatar`.
 */
#include "social/friends_bar/card.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/guid.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/popup_queue.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "runtime/art/art.h"
#include "social/lists/names.h"

#include <utility>

namespace bg::FriendsBar {

namespace {

constexpr const char* ANALYTICS = "Friends Bar";

/// A player, with level and coins. A friend's card offers a gift while the pointer is over it.
class NormalCard final : public Card {
 public:
  NormalCard(const LbUser& player, const char* symbol) : Card(player, Art::create(symbol)) {
    constexpr std::size_t NAME_LIMIT = 7;
    ui.get<Clip>("level")->stopAt(user.isMe() ? "orange" : "green");
    ui.text("level/txt", std::to_string(user.level));
    ui.text("user_name",
            user.isMe() ? I18n::getVar("You") : Names::firstWord(user.name, NAME_LIMIT));
    ui.text("tokens", "$" + StaticGUI::commaNum(user.tokens));
    ui.button("send_btn", "NormalCard.sendBtn", I18n::getVar("Send gift"),
              {this, &NormalCard::sendGift});
    // Sets the first state of the art. The own card then returns without pointer listeners, so it
    // never offers a gift.
    offerGift(false);
    if (user.isMe()) return;
    ui.on(this, PointerEvent::OVER, {this, [this] { offerGift(true); }});
    ui.on(this, PointerEvent::OUT, {this, [this] { offerGift(false); }});
  }

 private:
  void offerGift(bool offers) {
    ui.show("send_btn", offers);
    ui.show("user_name", !offers);
    ui.show("tokens", !offers);
  }

  // The button is disabled before anything is sent, so one card sends at most one gift. Two ids
  // are in play: the social network and KontAgent get `fbUserId`, the game's service gets
  // `userId`.
  void sendGift() {
    const auto button = ui.get<Button>("send_btn");
    button->setEnabled(false);
    button->setLabel("Sent");
    Display::exitFullScreen();
    social()->sendGift(user.fbUserId);
    KontAgent::trackEvent(ANALYTICS, "gift clicks");
    KontAgent::trackEvent(ANALYTICS, "gift sent", "", 1);
    KontAgent::trackInviteSent("SendGift", "FriendCard", user.fbUserId, newGuid());
    service()->trackEvent(std::to_string(user.userId),
                          std::to_string(StaticConfig->config->curGiftId()),
                          SendGiftSource::FRIENDS_BAR);
    if (Environment::isWeb()) App::trackFacebookAppEvent(FacebookAppEvent::SEND_GIFTS, 1);
  }
};

class InviteCard final : public Card {
 public:
  explicit InviteCard(const LbUser& person) : Card(person, Art::create("friend_invite_card")) {
    ui.button("invite_btn", "InviteCard.inviteBtn", I18n::getVar("Invite"),
              {this, &InviteCard::invite});
  }

 private:
  void invite() {
    Display::exitFullScreen();
    social()->invite(user.fbUserId);
    ui.get<Button>("invite_btn")->setEnabled(false);
    KontAgent::trackEvent(ANALYTICS, "invite clicks");
    KontAgent::trackEvent(ANALYTICS, "invite sent");
    if (Environment::isWeb()) App::trackFacebookAppEvent(FacebookAppEvent::INVITE, 1);
  }
};

// A blank entry has no social id to invite, so its button opens the picker, or the login popup for
// a guest.
class FakeInviteCard final : public Card {
 public:
  explicit FakeInviteCard(const LbUser& blank) : Card(blank, Art::create("friend_invite_card")) {
    ui.button("invite_btn", "FakeInviteCard.inviteBtn", I18n::getVar("Invite"),
              {this, &FakeInviteCard::openPicker});
  }

 private:
  void openPicker() {
    if (Globals->isGuest) return Shell::instance()->openLoginPopup();
    Display::exitFullScreen();
    PopupQueue::addMessage({PopupData::INVITE_FRIENDS}, {.purge = true});
  }
};

}  // namespace

// TOP and NORMAL share a class and differ only in their art.
Ref<Card> Card::create(const LbUser& user, Kind kind) {
  if (kind == Kind::FAKE_INVITE) return make<FakeInviteCard>(user);
  if (kind == Kind::INVITE) return make<InviteCard>(user);
  return make<NormalCard>(user, kind == Kind::TOP ? "friend_top_card" : "friend_card");
}

// `avatar_` is found through `ui`, so `ui` has to stay declared before it: members are initialised
// in the order of their declaration.
Card::Card(LbUser itsUser, const Ref<Container>& art)
    : SpriteWrapper(art), user(std::move(itsUser)), ui(art), avatar_(ui.avatar("avatar", 53)) {
  setArea(Rect{0, 0, art->width() - 1, art->height()});  // neighbours share an edge
}

void Card::loadAvatar() {
  // The first call sets the flag, so the repeated calls during scrolling load nothing again.
  if (!std::exchange(isAvatarLoaded_, true) && !user.isEmpty) avatar_->load(user.avatar);
}

}  // namespace bg::FriendsBar

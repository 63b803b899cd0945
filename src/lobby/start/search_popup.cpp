/*
 * Shows the search in one of two forms, chosen in init() by Invite->isInvitor: a reel that spins
 * with a counter sound, or the friend's picture with a close button. Both play the search tune,
 * which stops when the opponent is set, on closing and on disposal. For the inviting player
 * waitAgain() brings the same popup back to its waiting form.
 */
#include "lobby/start/search_popup.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "lobby/start/avatars_animation.h"
#include "model/sounds.h"
#include "room/client/invite.h"

namespace bg {

namespace {

constexpr const char* COUNTER_SOUND = "bg_search_counter";
constexpr std::int32_t FADE_SECONDS = 2;
constexpr std::int32_t REEL_SIZE = 54;
constexpr double SHOWN_REEL_SIZE = 96;
constexpr double PICTURE_SIZE = 98;
constexpr double NO_CLOSE_SECONDS = 10;

void playTune() {
  SoundManager::instance()->playSoundTrack(Sounds::SEARCH_CUE, 1, 0, 100);
}

}  // namespace

SearchPopup::SearchPopup(const Callback<>& onClose)
    : Popup(assets()->newSearchPopup()), onClose_(onClose) {}

SearchPopup::~SearchPopup() = default;

// The reel is made in both forms, because setOpponent() loads the picture into it.
void SearchPopup::init() {
  playTune();
  const bool waitsForFriend = Invite->isInvitor;
  ui.button("close_btn", "searchPopup.closeBtn", {this, &SearchPopup::close});
  ui.avatar("my_avatar", PICTURE_SIZE, StaticConfig->my_user->avatarUrl());
  ui.text("my_txt", I18n::getVar("You"));
  ui.show("close_btn", waitsForFriend);
  ui.show("friend_avatar", waitsForFriend);
  ui.show("invite_txt", waitsForFriend && !Environment::isPhone());

  // In the picture's place holder the reel turns behind the rounded frame.
  reel_ = ui.own(make<AvatarsAnimation>(REEL_SIZE));
  // Enlarges the reel from 54 to 96, a factor of about 1.78, and the offset of -48 in both
  // directions centres it on the place holder. SHOWN_REEL_SIZE is a double, which keeps the
  // division from being cut to 1.
  reel_->setScale(SHOWN_REEL_SIZE / REEL_SIZE);
  reel_->moveTo(-SHOWN_REEL_SIZE / 2, -SHOWN_REEL_SIZE / 2);
  ui.get("op_avatar/place_holder")->add(reel_);
  waitsForFriend ? showFriend() : showSearch();
}

void SearchPopup::showFriend() {
  ui.hide("op_avatar");
  ui.text("op_txt", I18n::getVar("Waiting..."));
  ui.text("invite_txt", I18n::getVar("Tip: Notify your friend in chat when sending the invite"));
  ui.avatar("friend_avatar", PICTURE_SIZE, Invite->friendAvatarUrl);
}

void SearchPopup::showSearch() {
  SoundManager::instance()->playSoundSfx(COUNTER_SOUND);
  ui.text("op_txt", I18n::getVar("Searching"));
  reel_->start();
}

void SearchPopup::setOpponent(const Ref<User>& opponent) {
  if (!opponent) return;
  constexpr double MIN_NAME_SIZE = 22;  // what is still too long is cut
  StaticGUI::setText(ui.text("op_txt", opponent->name(), MIN_NAME_SIZE), opponent->name());
  reel_->load(opponent->avatarUrl());
  stopSounds();
}

// If the friend sits down at second 0, the button is off until second 10. If the friend leaves at
// second 4, waitAgain() enables it at once, and it stays enabled when they return at second 6.
void SearchPopup::disableCloseButton() {
  if (std::exchange(wasCloseDisabled_, true)) return;
  ui.get<Button>("close_btn")->setEnabled(false);
  ui.later(NO_CLOSE_SECONDS, {this, &SearchPopup::enableCloseButton});
}

void SearchPopup::enableCloseButton() {
  ui.get<Button>("close_btn")->setEnabled(true);
}

// True tells StartPopups::showSearch() to keep this popup instead of making a new one.
bool SearchPopup::waitAgain() {
  if (!Invite->isInvitor) return false;
  playTune();
  ui.text("op_txt", I18n::getVar("Waiting..."));
  enableCloseButton();
  return true;
}

// Leaves it to the callback to take the popup off the screen.
void SearchPopup::close() {
  onClose_();
  stopSounds();
}

// The fade applies to the tune only; the counter sound is stopped without one.
void SearchPopup::stopSounds(bool withoutFading) {
  SoundManager::instance()->stopSoundTrack(Sounds::SEARCH_CUE, withoutFading ? 0 : FADE_SECONDS);
  SoundManager::instance()->stopSoundSfx(COUNTER_SOUND);
}

void SearchPopup::dispose() {
  Popup::dispose();
  stopSounds();
}

}  // namespace bg

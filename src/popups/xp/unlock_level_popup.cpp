/*
 * Walks the player from sharing a new location to playing there. init() shows one of two buttons,
 * share or play; sharing swaps them, and so does a press of close while the play button is hidden.
 * Play either calls play() directly or asks the server for a free match, and play() then runs when
 * GOT_FREE_MATCH arrives. The popup ends through onPlay or onClose.
 */
#include "popups/xp/unlock_level_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/social_event.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "app/sounds/sound_manager.h"
#include "app/widgets/image.h"
#include "config/static_config.h"
#include "model/player/my_wallet.h"
#include "runtime/tween/tween.h"

namespace bg {

// The argument is moved from, so shouldPlayForFree_ reads options_, which has to stay declared
// before it. Where the other conditions hold and the minimum bet is 500, a balance of 499 gets the
// free match and 500 does not.
UnlockLevelPopup::UnlockLevelPopup(const Ref<Level>& level, Options options)
    : Popup(assets()->newUnlockLevelPopup()),
      level_(level),
      options_(std::move(options)),
      shouldPlayForFree_(level->freeMatch && !options_.isFirstUnlock &&
                         MyWallet::instance()->currentBalance() < level->minBet) {}

void UnlockLevelPopup::init() {
  ui.text("title", I18n::getVar("Unlocked"));
  ui.text("txt1", I18n::getVar("a new location"));
  shareBtn_ = ui.button("share_btn", "unlockLevelPopup.shareBtn", I18n::getVar("Share"),
                        {this, &UnlockLevelPopup::share});
  playBtn_ = ui.button(
      "play_btn", "unlockLevelPopup.playBtn",
      I18n::getVar(shouldPlayForFree_ ? "Play first round free" : "Play the new location"),
      {this, &UnlockLevelPopup::playClicked});
  ui.button("close_btn", "unlockLevelPopup.closeBtn", {this, &UnlockLevelPopup::close});

  const bool offersSharing = !options_.isFirstUnlock && !Environment::isMirvo();
  ui.show("share_btn", offersSharing);
  ui.show("play_btn", !offersSharing);

  addIcon();
  SoundManager::instance()->playSoundSfx("bg_unlock_level_cue");
  ui.onService(BGLoaderEvent::GOT_FREE_MATCH, {this, &UnlockLevelPopup::play});
  track("Show");
}

void UnlockLevelPopup::addIcon() {
  const auto icon = ui.own(make<Image>(level_->icon, Image::Options{.center = true}));
  if (Environment::isPhone()) icon->setScale(1.5);
  ui.get("icon")->add(icon);
}

void UnlockLevelPopup::share() {
  // A guest is sent to log in, and this popup stays as it is.
  if (Globals->isGuest) return Shell::instance()->openLoginPopup();
  social()->shareUnlockLocation(level_->id);
  swapButtons();
  if (Environment::isMirvo()) return;
  track("Share");
  service()->trackEvent("social", "Share", ShareSource::BOARD_UNLOCK, 1,
                        Dict{{"userId", StaticConfig->my_user_id}});
}

void UnlockLevelPopup::swapButtons() {
  if (shouldPlayForFree_) track("DisplayPlayFree");
  // Scaled to nothing before it is shown, so it does not appear at full size during the tween's
  // delay.
  playBtn_->setScale(0);
  ui.show("play_btn");
  tween(shareBtn_, {.scale = 0}, 0.2, {.complete = {this, [this] { ui.hide("share_btn"); }}});
  tween(playBtn_, {.scale = 1}, 0.2, {.delay = 0.4});
}

/// The server decides whether the match is free; the location is played whatever it answers.
void UnlockLevelPopup::playClicked() {
  track(shouldPlayForFree_ ? "ClickPlayFree" : "PlayNewLevel");
  if (shouldPlayForFree_) return service()->tryGiveFreeMatch(level_->id);
  play();
}

void UnlockLevelPopup::play() {
  // Stops a later answer from calling onPlay a second time.
  service()->unlisten(BGLoaderEvent::GOT_FREE_MATCH, {this, &UnlockLevelPopup::play});
  options_.onPlay(level_);
  removeMyself();
}

void UnlockLevelPopup::close() {
  if (!playBtn_->visible()) return swapButtons();
  track("Close popup");
  options_.onClose();
  removeMyself();
}

void UnlockLevelPopup::track(const char* action) const {
  KontAgent::trackEvent("LocationUnlocked", action, level_->name);
}

void UnlockLevelPopup::dispose() {
  Popup::dispose();
  // A tween still running would go on to use the buttons after disposal.
  cancelTweens(shareBtn_);
  cancelTweens(playBtn_);
}

}  // namespace bg

/*
 * Adapts the shared bar to the left edge of a phone, where it also carries buttons and a foldable
 * group of settings. Whether the group is open is not stored: the visibility of the resign button
 * stands for it, so the group must be shown and hidden through showSettings(). The bar scales with
 * the screen's height, and setSize() places the gifts to suit.
 */
#include "match/screen/view/game_side_bar.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/sounds/sound_manager.h"
#include "match/items/player_items.h"
#include "match/screen/features/game_features.h"
#include "model/player/sound_settings.h"
#include "popups/tap_shield.h"
#include "runtime/art/art.h"

namespace bg {

namespace {

constexpr double SIDE_BAR_AVATAR_SIZE = 64;
constexpr Point MATCH_CLOCK_PLACE{37.5, -92};

}  // namespace

/// A tap on the resign button only folds the settings here: GameControls asks whether to resign.
GameSideBar::GameSideBar()
    : GameBar(SIDE_BAR_AVATAR_SIZE, Environment::isPhone() ? "Cur. bet" : "Current bet"),
      storeBtn_(ui.button("store_btn", "gameSideBar.storeBtn", {})),
      resignBtn_(ui.button("resign_btn", "gameSideBar.resignBtn",
                           {this, [this] { showSettings(false); }})) {
  const Ref<SoundManager> sounds = SoundManager::instance();
  ui.toggle("sfx_btn", "gameSideBar.sfxBtn", !sounds->isMuteSfxs(),
            {this, [] { SoundSettings::toggleEffects("Game"); }});
  ui.toggle("soundtrack_btn", "gameSideBar.soundtrackBtn", !sounds->isMuteTracks(),
            {this, [] { SoundSettings::toggleMusic("Game"); }});
  ui.button("settings_btn", "gameSideBar.settingsBtn",
            {this, [this] { showSettings(!resignBtn_->visible()); }});
  // Starts folded, which also gives the settings button a definite state to toggle from.
  showSettings(false);
  PlayerItems::mine().gift->flip(true);
  PlayerItems::opponents().gift->flip(true);
}

void GameSideBar::postConstruct() {
  // Without a match clock the bets stay visible; with one they are hidden.
  if (!GameFeatures->tournament->hasMatchClock()) return;
  const Ref<Clip> clock = Art::create("side_match_clock");
  for (const char* arrow : {"my_arrow_mc", "op_arrow_mc"}) clock->child<Clip>(arrow)->stopAt("on");
  clock->moveTo(MATCH_CLOCK_PLACE);
  addMatchClock(clock);
  hideBets();
}

void GameSideBar::setSize(double w, double h) {
  moveTo(-w / 2, 0);
  // With art 640 high on a screen 320 high the scale is 0.5, and the bar's 80 units of width cover
  // 40.
  setScale(h / ui.art()->height());
  placeGiftSlots({0.75 * SIDE_BAR_AVATAR_SIZE, 0});
  // Dividing by the bar's scale cancels it, so on iOS devices gifts end up at IPHONE_SCALE
  // whatever the bar's size. This relies on setScale() having run above.
  const double giftScale = Environment::isIOSDevice() ? DisplayPort::IPHONE_SCALE / scaleY() : 1;
  for (const Player* player : {&me_, &op_}) player->giftSlot->setScale(giftScale);
}

/// A tap that was meant for the settings must not answer the offer.
void GameSideBar::foldSettings() {
  // Already folded means nothing lies over the answers, so no shield is raised and taps get
  // through.
  if (!resignBtn_->visible()) return;
  showSettings(false);
  TapShield::current().cover();
}

void GameSideBar::showSettings(bool shown) {
  for (const char* child : {"settings_bck", "soundtrack_btn", "sfx_btn", "resign_btn"}) {
    ui.show(child, shown);
  }
}

}  // namespace bg

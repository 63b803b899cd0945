/*
 * Builds a location's icon from its art, with the unlock panel laid over it and hidden at first.
 * Pointing at a locked icon swaps the lock for that panel, while an open one glows and plays a
 * sound. Rolling out restores the resting look, and unlocking also closes the panel.
 */
#include "lobby/carousel/location_icon.h"

#include "app/helpers/static_gui.h"
#include "lobby/carousel/unlock_popup.h"
#include "runtime/art/art.h"

namespace bg {

namespace {

constexpr std::int32_t NO_GLOW = 1;
constexpr std::int32_t GLOW = 5;

}  // namespace

LocationIcon::LocationIcon(const Ref<Level>& level)
    : LevelIcon(level, Art::create("location_icon")) {
  ui.text("title", level->name);
  setRows({"min_bet_title", "min_bet", "$" + StaticGUI::commaNum(level->minBet)},
          {"max_bet_title", "max_bet", "$" + StaticGUI::commaNum(level->maxBet)});
  ui.own(make<UnlockPopup>(ui.get("lock_popup"), level));
  ui.hide("lock_popup");
  highlight(false);
}

void LocationIcon::unlock() {
  LevelIcon::unlock();
  ui.hide("lock_popup");
  setChildrenEnabled(false);
}

void LocationIcon::rollOver() {
  if (isLocked()) {
    ui.show("lock_popup");
    ui.hide("lock");
    setChildrenEnabled(true);  // for the panel's buy button
    return;
  }
  // The glow is lit only once there is a picture.
  if (hasPicture()) ui.get<Clip>("glow")->stopAt(GLOW);
  playHoverSound();
}

void LocationIcon::rollOut() {
  ui.hide("lock_popup");
  // The lock comes back only if the icon is still locked.
  ui.show("lock", isLocked());
  ui.get<Clip>("glow")->stopAt(NO_GLOW);
}

}  // namespace bg

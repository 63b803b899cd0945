/*
 * Shows a tournament location's fee, player limit, prize and required level on its icon, all set
 * once in the constructor. Pointing at an open icon fades a glow in, and rolling out cancels the
 * fade and hides the glow.
 */
#include "lobby/carousel/tournament_location_icon.h"

#include "app/helpers/static_gui.h"
#include "runtime/art/art.h"
#include "runtime/data/number.h"
#include "runtime/tween/tween.h"

namespace bg {

TournamentLocationIcon::TournamentLocationIcon(const Ref<TournamentLocation>& location)
    : LevelIcon(location, Art::create("tournament_location_icon")) {
  ui.text("title_txt", location->name);
  setRows({"fee_title_txt", "fee_txt", "$" + StaticGUI::commaNum(location->entryFee)},
          {"players_title_txt", "players_txt", std::to_string(location->usersLimit)});
  ui.text("prize/prize_value_txt", shortForm(location->prizeAmount));
  ui.text("lock/txt", std::to_string(location->minXPLevel));
  ui.hide("glow");
}

void TournamentLocationIcon::rollOver() {
  if (isLocked()) return;
  const auto glow = ui.get<DisplayObject>("glow");
  glow->setVisible(true);
  glow->setAlpha(0);
  tween(glow, {.alpha = 1}, 1);
  playHoverSound();
}

void TournamentLocationIcon::rollOut() {
  // A fade that is still running is stopped before its target is hidden.
  cancelTweens(ui.get<DisplayObject>("glow"));
  ui.hide("glow");
}

void TournamentLocationIcon::dispose() {
  // This comes first because it finds the glow through the controls, which the base class then
  // disposes of.
  rollOut();
  LevelIcon::dispose();
  removeAll();
}

Text TournamentLocationIcon::shortForm(double amount) {
  // The larger unit is tested first: 2500000 becomes 2.5M, while 750000 falls through to 750k.
  if (amount >= 1e6) return numberText(amount / 1e6) + "M";
  if (amount >= 1e3) return numberText(amount / 1e3) + "k";
  return numberText(amount);
}

}  // namespace bg

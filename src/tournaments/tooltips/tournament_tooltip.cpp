/*
 * Carries a one-time tooltip from its setting to its place. `postConstruct` wires the close button
 * and the resize, marks the tooltip shown and moves it to its pivot, so it counts as shown even if
 * the player never closes it.
 */
#include "tournaments/tooltips/tournament_tooltip.h"

#include "framework/records/from_json.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/display/stage.h"

namespace bg {

TournamentTooltip::TournamentTooltip(const Ref<Container>& art, const Ref<DisplayObject>& pivot)
    : ui(art), pivot_(pivot) {
  add(art);
}

bool TournamentTooltip::isDue(const Value& setting) {
  return fromJson<bool>(setting["show"]);
}

void TournamentTooltip::clear(const Value& setting) {
  if (setting.isDict()) setting.as<Dict>().set("show", false);
}

void TournamentTooltip::postConstruct() {
  ui.button("close_btn", "Button", {this, [] { Tutorial::INSTANCE->hide(); }});
  ui.on(stage(), DisplayEvent::RESIZE, {this, &TournamentTooltip::follow});
  markShown();
  follow();
}

void TournamentTooltip::follow() {
  const Ref<DisplayObject> pivot = pivot_.lock();
  // The pivot is held weakly: once it is gone, the tooltip stays where it was.
  if (!pivot) return;
  const Point origin = pivot->localToGlobal({});
  moveTo(placeFor({origin.x, origin.y, pivot->width(), pivot->height()}));
}

}  // namespace bg

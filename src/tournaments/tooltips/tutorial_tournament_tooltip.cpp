/*
 * Makes the lobby's invitation when its setting is due and sends it to the tutorial layer. The
 * base class then clears the setting through `markShown` and places the tooltip by `placeFor`, at
 * first and at each resize.
 */
#include "tournaments/tooltips/tutorial_tournament_tooltip.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "popups/tutorial/tutorial.h"

namespace bg {

void TutorialTournamentTooltip::tryShow(const Ref<DisplayObject>& tournamentsButton) {
  // Tested before the art is made, so none is built for a tooltip that will not be shown.
  if (!tournamentsButton || !isDue(StaticConfig->config->tournamentPopup)) return;
  const Ref<Container> art = assets()->newTutorialTournamentTooltip();
  if (!art) return;
  Tutorial::INSTANCE->showTournamentTooltip(
      make<TutorialTournamentTooltip>(art, tournamentsButton));
}

TutorialTournamentTooltip::TutorialTournamentTooltip(const Ref<Container>& art,
                                                     const Ref<DisplayObject>& pivot)
    : TournamentTooltip(art, pivot) {
  ui.text("title", I18n::getVar("Join Tournament!"));
  ui.text("body", I18n::getVar("Join tournament to win big"));
}

/// The mark holds until the configuration is loaded again.
void TutorialTournamentTooltip::markShown() {
  clear(StaticConfig->config->tournamentPopup);
}

Point TutorialTournamentTooltip::placeFor(const Rect& pivot) const {
  const DisplayPort& port = *DisplayPort::instance();
  const double y =
      Environment::isWeb() ? pivot.y - port.portHeight() / 2.0 : (pivot.y - 10) / port.scale();
  // The middle of the button, measured from the middle of the port: x 400, width 100, scale 2,
  // panel scale 1 and port width 800 give 200 + 50 - 400 = -150.
  return {pivot.x / port.scale() + pivot.width * port.panelScaleX() / 2 - port.portWidth() / 2.0,
          y};
}

}  // namespace bg

/*
 * Fills in the texts of the match-clock tooltip and works out where it stands. `show` hands it to
 * the tutorial layer; the base class calls `markShown` and `placeFor`. The form decides the texts
 * and the side of the clock.
 */
#include "tournaments/tooltips/tournament_timer_tutorial.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "popups/tutorial/tutorial.h"

namespace bg {

void TournamentTimerTutorial::show(const Ref<DisplayObject>& matchClock, Form form) {
  const Ref<Container> art = assets()->newTutorialMatchTimer();
  if (!art) return;
  Tutorial::INSTANCE->showTournamentTooltip(make<TournamentTimerTutorial>(art, matchClock, form));
}

TournamentTimerTutorial::TournamentTimerTutorial(const Ref<Container>& art,
                                                 const Ref<DisplayObject>& pivot, Form form)
    : TournamentTooltip(art, pivot), form_(form) {
  const Text aboutMatch = I18n::getVar("The time left for your match to end");
  ui.text("title_first", I18n::getVar("Match Timer"));
  // Art without a second body gets only the match text, even in the side bar.
  if (form == Form::SideBar && ui.has("body_second")) {
    ui.text("body_first", I18n::getVar("The time left for your turn to end"));
    ui.text("body_second", aboutMatch);
  } else {
    ui.text("body_first", aboutMatch);
  }
}

void TournamentTimerTutorial::markShown() {
  // The local setting is cleared as well as the service told, so that `isDue` need not wait for a
  // new configuration.
  clear(StaticConfig->config->tournamentTimerPopup);
  service()->deleteTournamentTimerTooltip();
}

Point TournamentTimerTutorial::placeFor(const Rect& pivot) const {
  const double scale = DisplayPort::instance()->scale();
  const Rect port = DisplayPort::instance()->portBox();
  if (form_ == Form::SideBar) {
    // Right of the clock: port x -400, scale 2, pivot x 30 and width 40 give -400 + 40 / 2 + 40 =
    // -340.
    return {port.x + (pivot.x + 10) / scale + pivot.width,
            port.y + (pivot.y + pivot.height / 4) / scale};
  }
  const double gap = Environment::isWeb() ? 5 : 10;
  // Below the clock's middle: port y -300, scale 2, pivot y 20, height 30 and gap 10 give -300 +
  // 60 / 2 = -270.
  return {port.x + pivot.x / scale + pivot.width / 2,
          port.y + (pivot.y + pivot.height + gap) / scale};
}

}  // namespace bg

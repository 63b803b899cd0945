/*
 * Makes the single-player and multiplayer screens known to the screen registry, and reports to
 * analytics when the page unloads in mid-match.
 */
#include "match/screen/setup.h"

#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "connection/server_connection.h"
#include "match/screen/state_multi.h"
#include "match/screen/state_single.h"
#include "model/match/my_tracker.h"

namespace bg {

namespace {

void pageUnloads() {
  const Ref<GameScreen> game = GameScreen::current();
  // There may be no game screen at all when the page closes. Between matches the unload goes
  // unreported, too.
  if (!game || !game->isGameInProgress()) return;
  KontAgent::trackEvent("Unload", "Game In Progress");
  MyTracker::windowClosed();
}

}  // namespace

void GameScreenSetup::start() {
  // Only a factory is registered, so a screen is made when it is asked for and not at startup.
  Screens::add({Screens::SINGLE, Screens::GAME, [] { return make<StateSingle>(); }});
  Screens::add({Screens::MULTI, Screens::GAME, [] { return make<StateMulti>(); }});
  ServerConnection::shared->unloadFunction = {Shell::instance(), [] { pageUnloads(); }};
}

}  // namespace bg

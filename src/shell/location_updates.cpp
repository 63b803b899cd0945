/*
 * Keeps the newest pushed locations in `pending_` until the lobby can take them. The push itself,
 * a change of state and a failed start of a match all lead to `applyInLobby`, which does nothing
 * while a match is being sought.
 */
#include "shell/location_updates.h"

#include "app/app.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "shell/state_lobby.h"

#include <utility>

namespace bg {

LocationUpdates::LocationUpdates() {
  service()->listen(BGLoaderEvent::LOCATIONS_LOADED, {this, &LocationUpdates::received});
  App::addEventListener(AppEvent::CHANGE_STATE, {this, &LocationUpdates::stateChanged});
  App::addEventListener(AppEvent::PLAY_BOARD_FAILED, {this, &LocationUpdates::startEnded});
  App::addEventListener(AppEvent::PLAY_BOARD_NO_COINS, {this, &LocationUpdates::startEnded});
}

void LocationUpdates::received(const BGLoaderEvent& event) {
  // An update whose list is empty is dropped and does not replace one that is waiting.
  const bool hasLocations = !event.data["l"][0].isNull();
  if (!hasLocations) return;
  pending_ = event.data;
  applyInLobby(false);
}

void LocationUpdates::stateChanged() {
  if (Screens::currentStateIs(Screens::LOAD)) pending_ = {};  // the new session brings its own
  applyInLobby(true);
}

/// The lobby's notice about the coins still needs the location, so the update comes after it.
void LocationUpdates::startEnded() {
  callLater(0, {this, [this] { applyInLobby(false); }});
}

void LocationUpdates::applyInLobby(bool returnedFromGame) {
  const Ref<StateLobby> lobby = StateLobby::current();
  if (!lobby || lobby->isSearching() || pending_.isNull()) return;
  // The exchange empties `pending_` before the levels are rebuilt, so that an update is applied
  // once.
  StaticConfig->config->updateLocations(std::exchange(pending_, {}));
  lobby->resetLevels({.returnedFromGame = returnedFromGame});
}

}  // namespace bg

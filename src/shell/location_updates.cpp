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
}

void LocationUpdates::received(const BGLoaderEvent& event) {
  const bool hasLocations = !event.data["l"][0].isNull();
  if (!hasLocations) return;
  const Ref<StateLobby> lobby = StateLobby::current();
  if (!lobby) {
    pending_ = event.data;
    return;
  }
  StaticConfig->config->updateLocations(event.data);
  lobby->resetLevels({});
}

void LocationUpdates::stateChanged() {
  if (Screens::currentStateIs(Screens::LOAD)) pending_ = {};  // the new session brings its own
  const Ref<StateLobby> lobby = StateLobby::current();
  if (!lobby || pending_.isNull()) return;
  StaticConfig->config->updateLocations(std::exchange(pending_, {}));
  lobby->resetLevels({.returnedFromGame = true});
}

}  // namespace bg

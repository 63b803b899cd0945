/*
 * Passes each message to the game's handler for it, after checking that the view is on stage when
 * a match starts, changes state or ends.
 */
#include "room/game/client_game_api.h"

#include "framework/errors/assertions.h"
#include "framework/rt3_vs_rt2.h"

namespace bg {

void ClientGameAPI::dispatchMessage(const Record& message) {
  if (message.is<API_GotMatchStarted>() || message.is<API_GotStateChanged>() ||
      message.is<API_GotMatchEnded>()) {
    StaticFunctions::assert_(RT3_vs_RT2::isOnStage(StaticFunctions::rootContainer()),
                             "The game must be on stage when the game is in progress");
  }
  deliver(*this, message);
}

}  // namespace bg

#include "shell/state_lobby.h"

#include "app/services/factory.h"

namespace bg {

void StateLobby::init() {
  StateBase::init();
  setAsset(assets()->newLobbyBck());
}

}  // namespace bg

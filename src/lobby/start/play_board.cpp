#include "lobby/start/play_board.h"

#include "app/app.h"
#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<Ref<PlayBoard>> instance{};
}

Ref<PlayBoard> PlayBoard::getInstance() {
  if (!*instance) *instance = make<PlayBoard>();
  return *instance;
}

void PlayBoard::dispose() {
  *instance = nullptr;
}

void PlayBoard::play(const Ref<Level>&, const Ref<PopupManager>&, const MatchRequest&) {
  App::dispatchEvent(AppEvent::PLAY_BOARD_FAILED);
}

}  // namespace bg

/*
 * Starts the match part of the app, creates its controller and resets it.
 */
#include "match/setup.h"

#include "match/chat/emoticons_map.h"
#include "match/controller/bg_game.h"
#include "match/screen/setup.h"
#include "room/client/room_logic.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg::MatchSetup {

void start() {
  GameScreenSetup::start();
  EmoticonsMap::init();
}

void createGame() {
  RoomLogic::SINGLETON()->doEnterGame(nullptr);  // its first call creates the match container
  Stage& stage = World::current().stage();
  const auto game = make<BGGame>(&stage);
  // The controller is on the stage just while `constructGame` runs, and is taken off again
  // afterwards.
  stage.add(game);
  game->constructGame();
  stage.remove(game);
}

void reset() {
  // Without a controller there is nothing to reset.
  if (const Ref<BGGame> game = BGGame::INSTANCE()) game->iOS_Reset();
}

}  // namespace bg::MatchSetup

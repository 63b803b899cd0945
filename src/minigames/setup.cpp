/*
 * Ends the mini-games in a fixed order: replies are cut off first, as a late one would create the
 * container and a game anew.
 */
#include "minigames/setup.h"

#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"

namespace bg {

void MiniGamesSetup::reset() {
  MiniGameConfig::getInstance()->dispose();
  MiniGameContainer::dispose();
  MiniGames::dispose();
}

}  // namespace bg

/*
 * Keeps the session's games with their names and configurations in one list, which createGame
 * fills and dispose empties. The lookups and the questions about buttons, popups and loading all
 * search it by name, so their answers change as configurations arrive.
 */
#include "minigames/hub/mini_games.h"

#include "app/edition/environment.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/tween/tween.h"

#include <algorithm>
#include <string>
#include <utility>

namespace bg {

namespace {

struct Entry {
  std::string name;
  Ref<IMiniGame> game;
  Value config;
};
const PerWorld<std::vector<Entry>> registry;

// The pointer leads into the vector, so it must not be kept across createGame or dispose.
const Entry* find(std::string_view name) {
  const auto found = std::ranges::find(*registry, name, &Entry::name);
  return found == registry->end() ? nullptr : &*found;
}

}  // namespace

void MiniGames::createGame(std::string_view name, GameClass gameClass, const Value& config) {
  if (find(name)) return;
  const Ref<IMiniGame> game = gameClass();
  // The panel is configured before it is registered, so no lookup returns one without its
  // configuration.
  game->setConfig(config);
  registry->push_back({std::string(name), game, config});
}

Ref<IMiniGame> MiniGames::getGame(std::string_view name) {
  const Entry* entry = find(name);
  return entry ? entry->game : nullptr;
}

Value MiniGames::getConfig(std::string_view name) {
  const Entry* entry = find(name);
  return entry && !Environment::isMirvo() ? entry->config : Value();
}

std::vector<Ref<IMiniGame>> MiniGames::getGames() {
  std::vector<Ref<IMiniGame>> games;
  for (const Entry& entry : *registry) games.push_back(entry.game);
  return games;
}

bool MiniGames::isActive(std::string_view name) {
  if (Environment::isMirvo()) return false;
  // The slots follow the static configuration, and the other games the "show" field of their own.
  if (name == SLOTS) return StaticConfig->config->slotsMinigameEnabled;
  return fromJson<bool>(getConfig(name)["show"]);
}

std::int32_t MiniGames::popup(std::string_view name) {
  return Environment::isMirvo() ? -1 : fromJson<std::int32_t>(getConfig(name)["popup"]);
}

bool MiniGames::isConfigsLoaded() {
  return !Environment::isMirvo() && find(HIGH_LOW) && find(BLACK_JACK) &&
         (find(SLOTS) || !StaticConfig->config->slotsMinigameEnabled);
}

void MiniGames::dispose() {
  // The registry is emptied before the loop, so a lookup made while a panel is disposed finds
  // nothing; the list taken out keeps the games alive until the loop ends. Slides are cancelled
  // first, so none moves a disposed panel.
  for (const Entry& entry : std::exchange(*registry, {})) {
    cancelTweens(entry.game);
    entry.game->detach();
    entry.game->dispose();
  }
}

}  // namespace bg

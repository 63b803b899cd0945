/*
 * Requests the configuration of each needed mini-game and turns every reply into a built game. A
 * row of SOURCES ties a game's name to its request, its reply event and its panel class, so one
 * handler serves all the replies. loaded_ collects the names that have arrived, and once it covers
 * the needed games, CONFIG_LOADED wakes the screens that wait in whenLoaded.
 */
#include "minigames/hub/mini_game_config.h"

#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/widgets/controls.h"
#include "config/static_config.h"
#include "minigames/blackjack/black_jack.h"
#include "minigames/hol/high_or_low.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "minigames/slots/slots_view.h"

#include <algorithm>

namespace bg {

namespace {

// Each instance has the plain signature of GameClass, so a table row can hold it, and createGame
// runs it only for a name that is new.
template <class Panel>
Ref<IMiniGame> newGame() {
  return make<Panel>();
}

struct Source {
  const char* name;
  void (IService::*request)();
  const char* reply;
  const char* notice;
  MiniGames::GameClass gameClass;
};
constexpr Source SOURCES[] = {
    {MiniGames::HIGH_LOW, &IService::loadHighOrLowConfig, BGLoaderEvent::HIGH_OR_LOW_CONFIG_LOADED,
     "STATE LOBBY: HoL config is loaded", newGame<HighOrLow>},
    {MiniGames::BLACK_JACK, &IService::loadBlackJackConfig, BGLoaderEvent::BLACK_JACK_CONFIG_LOADED,
     "STATE LOBBY: BJ config is loaded", newGame<BlackJack>},
    {MiniGames::SLOTS, &IService::loadSlotsConfig, BGLoaderEvent::SLOTS_CONFIG_LOADED,
     "STATE LOBBY: Slots config is loaded", newGame<Slots::SlotsView>}};

// Only the slots can be switched off; the other games are always waited for.
bool isNeeded(std::string_view name) {
  return name != MiniGames::SLOTS || StaticConfig->config->slotsMinigameEnabled;
}

}  // namespace

Ref<MiniGameConfig> MiniGameConfig::getInstance() {
  static const PerWorld<MiniGameConfig> instance;
  return &*instance;
}

void MiniGameConfig::whenLoaded(Controls& ui, const Callback<>& showButtons) {
  if (!isMinigamesLoaded()) {
    // The listener is added before the request, so the event cannot slip by in between.
    ui.on(this, MiniGameConfigEvent::CONFIG_LOADED, {this, [showButtons] { showButtons(); }});
    loadMinigamesConfig();
  } else if (MiniGames::isConfigsLoaded()) {
    showButtons();
  }
}

void MiniGameConfig::loadMinigamesConfig() {
  for (const Source& source : SOURCES) {
    if (loaded_.contains(source.name) || !isNeeded(source.name)) continue;
    service()->listen(source.reply, {this, &MiniGameConfig::gotConfig});
    (service().get()->*source.request)();
  }
}

bool MiniGameConfig::isMinigamesLoaded() const {
  return std::ranges::all_of(SOURCES, [this](const Source& source) {
    return loaded_.contains(source.name) || !isNeeded(source.name);
  });
}

void MiniGameConfig::gotConfig(const BGLoaderEvent& reply) {
  // gotConfig listens only to the reply types of the table, so the search finds a row and needs no
  // check for the end.
  const Source& source = *std::ranges::find(SOURCES, reply.type(), &Source::reply);
  KontAgent::trackAppLoading(source.notice);
  service()->unlisten(source.reply, {this, &MiniGameConfig::gotConfig});
  loaded_.insert(source.name);
  MiniGames::createGame(source.name, source.gameClass, reply.data);
  MiniGameContainer::create();
  // This comes after createGame, so a listener finds the needed games registered.
  if (isMinigamesLoaded()) dispatch(MiniGameConfigEvent());
  KontAgent::trackEvent("LoadingVXF", "MiniGame Loaded", source.name);
}

/// A late reply must not build a game for a session that has ended.
void MiniGameConfig::dispose() {
  // With no names held, the next session requests every needed configuration again.
  loaded_.clear();
  for (const Source& source : SOURCES) {
    service()->unlisten(source.reply, {this, &MiniGameConfig::gotConfig});
  }
}

}  // namespace bg

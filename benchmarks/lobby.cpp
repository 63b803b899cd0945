/*
 * Times an app with the lobby on a software-drawn tablet: a dragged carousel, turning slot reels
 * and the first picture after entry. TabletApp starts the services in order, loads the local
 * server's configuration and then fills the wallet, experience and levels from it. Content runs an
 * HTTP server in the same world, so pictures come from disk through the app's usual requests. The
 * two frame benchmarks run sixty frames before they measure.
 */
#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/screens/state_machine.h"
#include "app/services/factory.h"
#include "benchmarks/tablet.h"
#include "config/static_config.h"
#include "messenger/mirvo_assets.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "minigames/slots/slots_view.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "popups/setup.h"
#include "room/client/room_logic.h"
#include "runtime/formats/json.h"
#include "runtime/input/input.h"
#include "runtime/network/server.h"
#include "runtime/storage/art_folder.h"
#include "runtime/storage/beside_program.h"
#include "runtime/storage/folder.h"
#include "shell/state_lobby.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <optional>

namespace bg {
namespace {

class TabletFactory final : public OfflineFactory {
  Ref<IAssets> getAssets() override { return MirvoAssets::getInstance(); }
};

/// Serves the pictures that the configuration names.
class Content final : public Object {
  void answer(const Ref<HttpExchange>& exchange) {
    const std::string_view path = exchange->path();
    // Drops the first eight characters, so "/client/a.svg" reads "a.svg". A shorter path would
    // make substr throw.
    const Bytes file = art_.read(path.substr(std::string_view("/client/").size()));
    if (file.isNull()) return exchange->answer(HttpBody::text(""), 404);
    exchange->answer({file, "image/svg+xml"});
  }

  DiskFolder art_{artFolder()};
  // Declared after the folder it reads from, so the folder exists before a request can arrive and
  // outlasts the server.
  const Ref<HttpServer> server_ = HttpServer::open({this, &Content::answer}, 8080);
};

/// An app on a tablet, drawn in software, that has just received its configuration.
class TabletApp : public Tablet {
 public:
  TabletApp() {
    Environment::init(Environment::MOBILE_PROD);
    Factory::create(make<TabletFactory>());
    Layers::create();
    StateMachine::create(Layers::get(Layers::STATES));
    PopupsSetup::start();
    // Registers how the lobby is made; showLobby later asks for it by this name.
    Screens::add({Screens::LOBBY, "", [] { return make<StateLobby>(); }});

    const Bytes document = DiskFolder(besideProgram("localserver/data")).read("config.json");
    RoomLogic::initStatic(Dict::make(), "", &stage());
    RoomLogic::createRoomLogic(parseJson(charsOf(document)));
    // These calls read StaticConfig, so they follow the handing over of the document.
    MyWallet::init(StaticConfig->my_user);
    MyXp::init(StaticConfig->my_user, StaticConfig->config->xp_info);
    Level::initLevels(StaticConfig->config->levels);
  }

  void showLobby() {
    Screens::setState(Screens::LOBBY);
    frame();
  }

 private:
  // Built after the Tablet base and before the constructor's body, so the server opens in the
  // tablet's world and is ready before the app starts.
  const Ref<Content> content_ = make<Content>();
};

/// Must stay under 10 ms.
void frameOfTheMovingCarousel(benchmark::State& state) {
  TabletApp tablet;
  tablet.showLobby();
  for (int i = 0; i < 60; ++i) tablet.frame();  // the pictures arrive
  // The press is not released, so the carousel stays in hand for the whole run.
  Input::current().press({1350, 500});
  double turn = 0;
  for (auto _ : state) {
    turn += 0.05;
    // Swings between x = 50 and x = 1350, starting near the press; a full swing takes about 126
    // frames.
    Input::current().move({700 + 650 * std::cos(turn), 500});
    tablet.frame();
  }
}
BENCHMARK(frameOfTheMovingCarousel)->Unit(benchmark::kMillisecond);

/// Must stay under 10 ms.
void frameOfTheSpinningReels(benchmark::State& state) {
  TabletApp tablet;
  tablet.showLobby();
  const auto newSlots = []() -> Ref<IMiniGame> { return make<Slots::SlotsView>(); };
  // The game has to be created before it can be opened or fetched by its name.
  MiniGames::createGame(MiniGames::SLOTS, newSlots, Dict::make());
  MiniGameContainer::getInstance()->setLayer(Layers::get(Layers::STATES));
  MiniGameContainer::getInstance()->openMiniGame(MiniGames::SLOTS);
  // Without a result the reels turn for good.
  MiniGames::getGame(MiniGames::SLOTS).as<Slots::SlotsView>()->startSpin();
  for (int i = 0; i < 60; ++i) tablet.frame();
  for (auto _ : state) tablet.frame();
}
BENCHMARK(frameOfTheSpinningReels)->Unit(benchmark::kMillisecond);

/// Must stay under 200 ms.
void firstPictureOfTheLobby(benchmark::State& state) {
  std::optional<TabletApp> tablet;
  for (auto _ : state) {
    state.PauseTiming();
    // Replaces the app of the previous iteration, which is destroyed first, so each one enters a
    // lobby not shown before.
    tablet.emplace();
    state.ResumeTiming();
    // Covers the state change and a single frame, without the extra frames that let pictures
    // arrive.
    tablet->showLobby();
  }
}
BENCHMARK(firstPictureOfTheLobby)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg

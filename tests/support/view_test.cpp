/*
 * Builds the app around a view under test. The constructor puts recording services, layers, the
 * state machine and popup managers in place; `loadSession` then feeds an edited copy of the local
 * server's configuration to the room framework and starts the player's models from it. What the
 * views report is collected by a private analytics client until `takeAnalytics` empties it.
 */
#include "tests/support/view_test.h"

#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/screens/state_machine.h"
#include "app/services/kont_agent.h"
#include "framework/texts.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "popups/app_popups.h"
#include "popups/setup.h"
#include "room/client/room_logic.h"
#include "runtime/display/stage.h"

#include <fstream>
#include <sstream>

namespace bg {

class ViewTest::Analytics final : public AnalyticsClient {
 public:
  void trackEvent(std::int32_t, const Text& name, const Dict& parameters) override {
    std::string event;
    // Kinds that are absent or not text are skipped. With subtype2 "a", subtype3 "b_c" and name
    // "d_e" the event is "a/b c/d e".
    for (const char* kind : {"subtype2", "subtype3"}) {
      if (parameters[kind].isText()) event += parameters[kind].as<Text>() + "/";
    }
    events.push_back(StaticFunctions::replaceAll(event + name, "_", " "));
  }

  std::vector<std::string> events;
};

// Runs as the initializer of `shell_`, when the base classes have already made and entered the
// world that gets the shell.
Ref<RecordingShell> ViewTest::installShell() {
  // These two requests open the real popups and are not added to `calls`.
  class WithPopups final : public RecordingShell {
    void showConnectionPopup(const Callback<>& retry) override {
      AppPopups::instance()->showConnectionPopup(retry);
    }
    void showPurchaseCompleteMessage(bool success) override {
      AppPopups::instance()->showPurchaseCompleteMessage(success);
    }
  };
  const auto shell = make<WithPopups>();
  Shell::setInstance(shell);
  return shell;
}

ViewTest::ViewTest(const TestDevice& device) : ConfigTest(device) {
  Environment::init(Environment::MOBILE_PROD);
  // `service` has no default in the factory, unlike the other two services.
  factory_->service = service_;
  Factory::create(factory_);
  analytics_ = KontAgent::shared->client = make<Analytics>();
  KontAgent::setUp("key", false, 1);

  Layers::create();
  const auto screens = make<Container>();
  const auto popups = make<Container>();
  // The popups are added after the screens, so they are drawn above them.
  for (const auto& layer : {screens, popups}) Layers::get(Layers::STATES)->add(layer);
  StateMachine::create(screens);
  screenPopups_ = make<PopupManager>(popups);
  PopupsSetup::start();
}

void ViewTest::loadSession(const SessionOptions& options) {
  std::ostringstream text;
  text << std::ifstream("localserver/data/config.json").rdbuf();
  const Value document = parseJson(text.str());
  // These handles share their data with `document`, so the edits below reach `createRoomLogic`,
  // which is given the whole document.
  auto config = document["config"].as<Dict>();
  auto me = config["user_info"]["params"].as<Dict>();
  me.set("tokens", "1:" + std::to_string(options.coins) + ":");
  me.set("xp_level", options.level);
  me.set("is_new", options.isNew);
  me.set("stats", options.isNew ? "0,0" : "3,2");
  config.set("xp_info", Dict{{"xp", 0}, {"level", options.level}, {"next_level_xp", 100}});
  // Runs after the options are applied, so it can override what they set.
  if (options.change) options.change(config);

  RoomLogic::initStatic(Dict::make(), "", &World::current().stage());
  RoomLogic::createRoomLogic(document);
  // The own user and the levels are read from the static configuration, so this and the steps
  // below must follow `createRoomLogic`.
  Globals->userId = StaticConfig->my_user_id;
  Globals->isNew = options.isNew;
  MyWallet::init(StaticConfig->my_user);
  MyXp::init(StaticConfig->my_user, StaticConfig->config->xp_info);
  MyMessages::init();
  Level::initLevels(StaticConfig->config->levels);
}

void ViewTest::standInFor(const char* popupType) {
  PopupQueue::setMaker(popupType, [](const PopupData& data) {
    return make<GeneralPopup>(
        assets()->newGeneralPopup(),
        GeneralPopupOptions{.texts = {{"txt", data.type}}, .withClose = true});
  });
}

std::vector<std::string> ViewTest::takeAnalytics() {
  return std::exchange(analytics_.as<Analytics>()->events, {});
}

}  // namespace bg

// Two players who tap, drag and type at random, while the device, the network and the server fail
// now and then. Whatever they do, no error may go uncaught, no server may be flooded, the lobby
// must stay within reach, the balance must end as the server's, and the next match must start.

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/java_script.h"
#include "app/shell.h"
#include "app/widgets/art_button.h"
#include "config/locations/level.h"
#include "framework/logs/logger.h"
#include "lobby/carousel/lobby_locations.h"
#include "model/player/my_wallet.h"
#include "popups/game_screen.h"
#include "protocol/game_api.h"
#include "runtime/device/device.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/input/input.h"
#include "runtime/network/network.h"
#include "shell/state_lobby.h"
#include "tests/flows/flow_test.h"
#include "tests/support/long_runs.h"
#include "tests/support/pointer.h"

#include <deque>
#include <map>

namespace bg {
namespace {

constexpr std::int64_t MINUTE = 60'000;

/// What a failing server or network makes the app report.
constexpr const char* REPORTS_OF_FAULTS[] = {
    "Server Error, status=",        "Failed to load config", "failed to load inc",
    "Java Server is not available", "The session is over",   "failed to get room",
    "Failed to load Board",         "CouldNotConnect"};
/// The controls that lead towards the lobby, by a part of their name or label, the best first.
constexpr const char* WAYS_HOME[] = {"Reload", "Retry",       "Back",   "loginGuestBtn", "Go back",
                                     "leave",  "Resign",      "resign", "lose",          "Cancel",
                                     "cancel", "settingsBtn", "Button"};

struct Target {
  std::string name;  // with the label, if it has one
  Point place;
};

void collectTargets(const Ref<DisplayObject>& object, std::vector<Target>& targets) {
  const Ref<Container> container = object.as<Container>();
  if (!object->visible() || !container) return;
  if (object->hasListeners(PointerEvent::CLICK) || object->hasListeners(PointerEvent::DOWN)) {
    Stage& stage = World::current().stage();
    const Point middle = object->boundsIn(stage).centre();
    const bool isOnScreen = Rect{0, 0, stage.stageWidth(), stage.stageHeight()}.contains(middle);
    if (isOnScreen && container->contains(stage.objectAt(middle))) {
      const auto button = object.as<ArtButton>();
      if (!button || button->enabled()) {
        targets.push_back({object->name() + " " + (button ? button->label() : Text()), middle});
      }
    }
  }
  for (const Ref<DisplayObject>& child : container->children()) collectTargets(child, targets);
}

/// All that a tap can reach now.
std::vector<Target> targetsOnScreen() {
  std::vector<Target> targets;
  for (const auto& child : World::current().stage().children()) collectTargets(child, targets);
  return targets;
}

void tapAndLift(Point place) {
  tapAt(place);
  Input::current().leave();
}

/// Reads from an app's logs what it sends to its servers.
class Requests {
 public:
  explicit Requests(TestApp& app) : app_(app) {}

  /// Throws when a method of the API, or an entry of a match, was sent more often within a minute
  /// than a player can cause. The logs are short, so this is called every few seconds.
  void check(std::int64_t now) {
    app_.run([&] {
      const std::int32_t last = std::exchange(lastLine_, Logger::all->CURR_TRACE_ID);
      for (const Logger& logger : Logger::all->ALL_LOGGERS) {
        if (logger.name() != "BGLoader" && logger.name() != "GAME_SENT_MSG") continue;
        for (const LoggerLine& line : logger.getMyTraces()) {
          if (line.traceId > last) count(nameOf(line.obj.last()), now);
        }
      }
    });
  }

 private:
  /// The most that impatient players caused in trials was 108.
  static constexpr std::size_t MOST_IN_A_MINUTE = 150;

  /// Empty for a line about something else.
  static std::string nameOf(const Value& sent) {
    if (sent.isDict()) return fromJson<Text>(sent["method"]);
    const Record message = sent.kind() == Value::Kind::Record ? sent.as<Record>() : Record();
    if (!message || !message.is<API_DoStoreState>()) return {};
    return "entry " + QDRJSON::logText(message.as<API_DoStoreState>().userEntries.first().key);
  }

  void count(const std::string& name, std::int64_t now) {
    if (name.empty()) return;
    std::deque<std::int64_t>& times = times_[name];
    times.push_back(now);
    while (times.front() <= now - MINUTE) times.pop_front();
    if (times.size() > MOST_IN_A_MINUTE) throw std::runtime_error("An app floods with " + name);
  }

  TestApp& app_;
  std::int32_t lastLine_ = 0;
  std::map<std::string, std::deque<std::int64_t>> times_;
};

class RandomPlayers : public FlowTest, public ::testing::WithParamInterface<int> {
 protected:
  RandomPlayers() : FlowTest(seed()) {}
  static std::uint64_t seed() { return static_cast<std::uint64_t>(GetParam()); }

  /// A guest or a messenger player on a phone or a tablet, or a player of the web edition.
  TestApp& newPlayer() {
    const TestApp::Options options{.device = random_.below(2) == 0 ? PHONE : TABLET};
    const std::int32_t kind = random_.below(4);
    TestApp& app = kind == 0   ? startApp({.launch = {.edition = "web"}})
                   : kind == 1 ? playerInLobby(options)
                               : messengerPlayerInLobby(options);
    app.until(isInLobby);
    requests_.emplace_back(app);
    app.command("server account?wins=" + std::to_string(random_.below(3)) +
                "&level=" + std::to_string(1 + random_.below(12)));
    return app;
  }

  void pass(std::int64_t milliseconds) {
    clock().wind(milliseconds);
    for (Requests& requests : requests_) requests.check(clock().now());
  }

  /// From one tap to the next.
  std::int64_t pause() {
    if (isImpatient_) return 30 + random_.below(141);
    return random_.below(4) == 0 ? random_.below(2000) : random_.below(300);
  }

  template <class Items>
  const auto& pick(const Items& items) {
    return items[static_cast<std::size_t>(random_.below(static_cast<int>(std::size(items))))];
  }

  Point anywhere(TestApp& app) {
    const Stage& stage = app.world().stage();
    return {random_.next() * stage.stageWidth(), random_.next() * stage.stageHeight()};
  }

  void act(TestApp& app) {
    const std::int32_t chance = random_.below(100);
    const std::vector<Target> targets = app.run(targetsOnScreen);
    if (chance < 70 && !targets.empty()) {
      const Target& target = pick(targets);
      note("tap " + target.name);
      app.world().serve([&] { tapAndLift(target.place); });
    } else if (chance < 80) {
      app.world().serve([&] { tapAndLift(anywhere(app)); });
    } else if (chance < 95) {
      drag(app, targets.empty() ? anywhere(app) : pick(targets).place, anywhere(app));
    } else if (chance < 98) {
      app.world().serve([] { Input::current().type("<b>hi :) & bye"); });
    } else {
      const std::string key = "F" + std::to_string(1 + random_.below(9));  // the page's tabs
      note("key " + key);
      app.command("key " + key);
    }
  }

  void drag(TestApp& app, Point from, Point to) {
    app.world().serve([&] { Input::current().press(from); });
    clock().wind(100);
    app.world().serve([&] { Input::current().move(to); });
    clock().wind(100);
    app.world().serve([&] { Input::current().release(to); });
  }

  void breakSomething(TestApp& app) {
    constexpr const char* FAILURES[] = {"500", "garbage", "silence", "lost"};
    const std::int32_t kind = random_.below(5);
    note("fault " + std::to_string(kind));
    if (kind == 0 && app.run(Environment::isMobile)) {
      app.command("suspend");
      app.command("activate");
    }
    if (kind == 1) app.command("network off");
    onServer([&](local::Backend& server) {
      if (kind == 2) server.game->dropLinks();
      if (kind == 3) server.api->faults().order({.fail = pick(FAILURES), .times = 3});
      if (kind == 4) server.api->faults().order({.delay = random_.below(20'000), .times = 5});
    });
  }

  /// Brings new locations or a level-up, whatever the player is doing.
  void pushSomething(TestApp& app) {
    const std::int32_t id = app.run([] { return Globals->userId; });
    const bool isLevelUp = random_.below(2) == 0;
    note(isLevelUp ? "level-up" : "new locations");
    if (isLevelUp) return order("account", {{"user", id}, {"xp", 300}});
    order("push", {{"user", id}, {"key", "upd_l"}, {"value", "true"}});
  }

  void endFaults(TestApp& app) {
    app.command("network on");
    onServer([](local::Backend& server) { server.api->faults().clear(); });
  }

  static bool isHome() {
    return isInLobby() &&
           std::ranges::any_of(Level::locations->allLevels, [](const Ref<Level>& level) {
             return canTap("location_" + std::to_string(level->id));
           });
  }

  /// Closes popups, resigns and leaves, as a player who wants the lobby back.
  void goHome(TestApp& app) {
    // A match cannot be resigned at every moment, so its time does not count.
    const std::int64_t limit = clock().now() + 10 * MINUTE;
    for (std::int64_t end = clock().now() + MINUTE; clock().now() < std::min(end, limit);
         pass(700)) {
      if (app.run(isHome)) return;
      if (app.run([] { return Shell::instance()->isGameInProgress(); }))
        end = clock().now() + MINUTE;
      app.world().serve([this] { stepHome(); });
    }
    throw std::runtime_error("The lobby is out of reach\n" + app.command("tree"));
  }

  void stepHome() {
    if (JavaScript::hasCallback(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY) && random_.below(4) == 0) {
      return JavaScript::callApp(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY);
    }
    const std::vector<Target> targets = targetsOnScreen();
    if (targets.empty()) return;
    const auto rank = [](const Target& target) {
      return std::ranges::find_if(
          WAYS_HOME, [&](const char* part) { return target.name.find(part) != target.name.npos; });
    };
    // Some taps stay random, so that no two controls can undo each other for ever.
    const Target& next =
        random_.below(4) == 0 ? pick(targets) : *std::ranges::min_element(targets, {}, rank);
    note("home " + next.name);
    tapAndLift(next.place);
  }

  void expectServersBalance(TestApp& app) {
    const auto difference = [&] {
      const std::int32_t id = app.run([] { return Globals->userId; });
      const auto booked =
          onServer([&](local::Backend& server) { return server.accounts->get(id).coins(); });
      return app.run([&] {
        return MyWallet::instance() ? MyWallet::instance()->walletBalance() - booked.wallet : -1;
      });
    };
    for (int second = 0; second < 45 && difference() != 0; ++second) pass(1000);
    EXPECT_EQ(difference(), 0) << app.command("tree");
  }

  /// Taps any location that is open to the player.
  void seekMatch(TestApp& app) {
    const std::int32_t chosen = app.run([this] {
      const Ref<LobbyLocations> locations = StateLobby::current()->locations();
      std::vector<std::int32_t> open;
      for (const Ref<LocationIcon>& icon : locations->icons()) {
        if (!icon->isLocked()) open.push_back(icon->levelId());
      }
      const std::int32_t id = pick(open);
      locations->scrollTo(Level::getLevel(id));
      return id;
    });
    note("seek at " + std::to_string(chosen));
    app.tap("location_" + std::to_string(chosen));
  }

  static bool hasMatchWithStake() {
    const Ref<GameScreen> screen = GameScreen::current();
    return screen && screen->isGameInProgress() && screen->currentBet() > 0;
  }

  /// A player who is told to reload the app must get the match after that.
  void expectMatches(std::vector<TestApp*> seekers, bool mayReload = true) {
    for (TestApp* app : seekers) {
      do {
        goHome(*app);
        settle();  // a sign-in that the player began on the way starts a new session
      } while (!app->run(isHome));
    }
    for (TestApp* app : seekers) {
      seekMatch(*app);
      pass(random_.below(3000));
    }
    std::vector<TestApp*> reloaded;
    const auto isServed = [&](TestApp* app) {
      if (app->run(hasMatchWithStake)) return true;
      if (!mayReload || !app->canTap("Reload")) return false;
      note("reload");
      app->tap("Reload");
      reloaded.push_back(app);
      return true;
    };
    const std::int64_t end = clock().now() + 70'000;
    while (std::erase_if(seekers, isServed), !seekers.empty() && clock().now() < end) pass(500);
    for (TestApp* app : seekers) ADD_FAILURE() << "No match starts\n" << app->command("tree");
    if (!reloaded.empty()) expectMatches(reloaded, /*mayReload=*/false);
  }

  void note(const std::string& step) {
    steps_.push_back(std::to_string(clock().now()) + " " + step);
  }

  void TearDown() override {
    FlowTest::TearDown();
    if (!HasFailure()) return;
    for (std::size_t i = steps_.size() - std::min<std::size_t>(steps_.size(), 30);
         i < steps_.size(); ++i) {
      std::cout << steps_[i] << '\n';
    }
  }

  Random random_{seed()};
  const bool isImpatient_ = seed() % 2 == 1;
  std::vector<Requests> requests_;
  std::vector<std::string> steps_;
};

TEST_P(RandomPlayers, AlwaysFindBackToTheLobbyWithTheServersBalance) {
  const std::array apps{&newPlayer(), &newPlayer()};
  const auto hasIncident = [](TestApp* app) {
    for (const char* report : REPORTS_OF_FAULTS) app->world().acceptIncidents(report);
    return !app->world().incidents().empty();
  };
  for (const std::int64_t end = clock().now() + runSize(3, 15) * MINUTE; clock().now() < end;) {
    TestApp& app = *pick(apps);
    const std::int32_t chance = random_.below(200);
    if (chance == 0) breakSomething(app);
    if (chance == 1) pushSomething(app);
    if (chance > 190) endFaults(app);
    act(app);
    pass(pause());
    if (std::ranges::any_of(apps, hasIncident)) return;  // fails in TearDown, near its cause
  }
  for (TestApp* app : apps) endFaults(*app);
  for (TestApp* app : apps) goHome(*app);
  for (TestApp* app : apps) expectServersBalance(*app);
  for (TestApp* app : apps) {
    order("account", {{"user", app->run([] { return Globals->userId; })}, {"coins", 100'000}});
  }
  expectMatches({apps.begin(), apps.end()});
  for (TestApp* app : apps) hasIncident(app);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomPlayers, ::testing::Range(0, runSize(4, 80)));

}  // namespace
}  // namespace bg

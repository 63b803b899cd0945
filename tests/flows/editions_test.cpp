/*
 * Starts the web, local and mobile editions and checks how each signs in, recovers and lays out
 * its screens. The web and local editions reach the lobby without a button, while the mobile ones
 * show the sign-in screen first. Calls to the social adapter go through ask, which turns a promise
 * into a returned event by winding the clock until the answer is there. Server faults are ordered
 * before the request that should meet them.
 */
#include "app/display/display_port.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/display_utils.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "framework/texts.h"
#include "lobby/view/lobby_view.h"
#include "localserver/social/contacts.h"
#include "model/player/my_wallet.h"
#include "shell/state_lobby.h"
#include "social/friends_bar/lb_user.h"
#include "tests/flows/flow_test.h"

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

class Editions : public FlowTest {
 protected:
  // No sign-in button is tapped, so this suits only editions that sign their player in by
  // themselves.
  TestApp& inLobby(const char* edition) {
    TestApp& app = startApp({.launch = {.edition = edition}});
    app.until(isInLobby);
    return app;
  }

  /// Asks the social adapter, and waits for the promise's answer.
  static SocialEvent ask(TestApp& app, const std::function<void(const Ref<Promise>&)>& request) {
    std::optional<SocialEvent> answer;
    app.run([&] {
      const Promise::Answer keep{social(),
                                 [&](const SocialEvent& event) { answer.emplace(event); }};
      // The same callback serves success and failure, so a failed request also ends the wait and
      // its event is returned to the test.
      request(make<Promise>(keep, keep));
    });
    app.until([&] { return answer.has_value(); });
    return *answer;
  }
};

TEST_F(Editions, KeepTheirPlayerAndGetPushedUpdatesAfterAReload) {
  for (const char* edition : {"web", "local"}) {
    SCOPED_TRACE(edition);
    TestApp& app = inLobby(edition);
    const auto id = app.run([] { return Globals->userId; });
    const Ref<StateBase> lobby = app.run(Screens::getState);
    // Expires the player's session on the server. The app learns of it with its next request,
    // which is why the coins are asked for just after.
    order("expire", {{"user", id}});
    app.run([] { MyWallet::instance()->getCoins(); });
    // The lobby on screen would satisfy isInLobby at once, so the wait also asks for a new state
    // object.
    app.until([&] { return isInLobby() && Screens::getState() != lobby; });
    EXPECT_EQ(app.run([] { return Globals->userId; }), id);

    const auto before = app.run([] { return MyWallet::instance()->currentBalance(); });
    // The credit is made on the server and the app asks for nothing, so the new balance can reach
    // it only as a pushed update.
    onServer([&](local::Backend& server) { server.accounts->get(id).credit(77, "test"); });
    app.until([&] { return MyWallet::instance()->currentBalance() == before + 77; });
    app.run([] {
      // By now the traces cover the sign-in, the reload and the push, and neither credential may
      // show in them.
      EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr(social()->getAccessToken())));
      EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr(Globals->guid())));
    });
  }
}

TEST_F(Editions, TheLocalEditionOffersAReloadWhenItsLoginFails) {
  // The fault has to be in place before the app starts, because this edition logs in during its
  // start.
  onServer([](local::Backend& server) {
    server.api->faults().order({.api = "fbLogin", .fail = "500"});
  });
  TestApp& app = startApp({.launch = {.edition = "local"}});
  app.expectReport("Failed to log in");
  app.expectReport("status=500");
  // Cleared before the tap, or the login after the reload would fail as well.
  onServer([](local::Backend& server) { server.api->faults().clear(); });
  app.tap("Reload");
  app.until(isInLobby);
}

TEST_F(Editions, TheLocalEditionReadsItsConfigurationFile) {
  TestApp& app = startApp(
      {.launch = {.edition = "local"}, .beforeStart = [] { Globals->useLocalConfig = true; }});
  app.until(isInLobby);
}

TEST_F(Editions, TheWebEditionReadsFriendsFromTheGraph) {
  // The first web player stays in the lobby with his app, and serves as the known friend for the
  // second one.
  const auto other = inLobby("web").run([] { return std::to_string(Globals->userId); });
  TestApp& app = inLobby("web");
  const auto friends = ask(app, [](const auto& promise) {
                         social()->getFriends(true, true, promise);
                       }).data.as<List<Friend>>();
  EXPECT_FALSE(friends.first().installedApp);
  // false sorts before true, so friends without the app come first and those with it last.
  EXPECT_TRUE(std::ranges::is_sorted(friends, {}, &Friend::installedApp));
  EXPECT_EQ(std::ranges::count(friends, other, &Friend::id), 1);

  // With 50 ids to a batch, 120 ids make batches of 50, 50 and 20. The "0" entries match nobody,
  // so the one user found proves that the last, shorter batch was asked for and its answer kept.
  std::vector<Text> ids(120, "0");  // the known one is in the third batch
  ids.back() = other;
  const auto users = ask(app, [&](const auto& promise) {
                       social()->getUsersInfo(List<Text>(ids), 50, 50, promise);
                     }).data.as<List<Friend>>();
  ASSERT_EQ(users.size(), 1u);
  EXPECT_EQ(users.first().id, other);

  // The fault is ordered only now, as the two requests above need the graph to answer.
  onServer(
      [](local::Backend& server) { server.api->faults().order({.api = "graph", .fail = "500"}); });
  EXPECT_EQ(ask(app, [](const auto& promise) { social()->getUserCurrency(promise); }).type(),
            SocialEvent::RESPONSE_FAILED);
  app.run([] {
    // The failed request has left its traces too, and the access token must not be in them.
    EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr(social()->getAccessToken())));
  });
}

TEST_F(Editions, FriendsKeepTheirSecurePicturesOnASecurePage) {
  const Text picture = "https://page.test/ann.png";
  TestApp& app = startApp({.launch = {.edition = "web"}, .beforeStart = [] {
                             AppSettings->ROOT_URL = "https://page.test/client";
                           }});
  app.run([&] { EXPECT_EQ(LbUser::create(Dict{{"avatar", picture}}).avatar, picture); });
}

TEST_F(Editions, EveryMobileDeviceSignsInAGuest) {
  for (const auto& [device, name] : {std::pair("iphone", "MirvoIPhone"),
                                     {"ipad", "MirvoIPad"},
                                     {"android-phone-no-messenger", "Android"}}) {
    const Launch launch{.device = device};
    // The test device gets the size and density that belong to the launched device, so the two
    // agree.
    const ScreenSize screen = launch.screen();
    TestApp& app =
        startApp({.device = {screen.width, screen.height, screen.dpi}, .launch = launch});
    app.tap("stateLogin.loginGuestBtn");
    app.until(isInLobby);
    EXPECT_EQ(app.run(Environment::getDeviceName), name);
  }
}

// Has to run in an app's world, as it reads that app's DisplayPort. The box of each button is
// taken in the port's coordinates, so it can be compared with the port's edges directly.
void expectWholeButtons(const Ref<DisplayObject>& part) {
  const Rect port = DisplayPort::instance()->portBox();
  for (const auto& button : Utils::findDisplayObjects<Button>(part)) {
    const Rect box = button->boundsIn(*DisplayPort::instance());
    EXPECT_GE(box.x, port.x) << button->name();
    EXPECT_LE(box.right(), port.right()) << button->name();
    EXPECT_LE(box.bottom(), port.bottom()) << button->name();
  }
}

TEST_F(Editions, TheSignInAndTheLobbyFitUnusualScreens) {
  // The screen is chosen apart from the device name here. The shapes range from nearly square,
  // 2176 / 1812 = 1.2, to wide, 1920 / 1080 = 1.78.
  const std::pair<const char*, TestDevice> screens[] = {
      {"ipad", {1024, 768, 132}},
      {"ipad-no-messenger", {2048, 1536, 264}},
      {"android-tablet-no-messenger", {1280, 800, 160}},
      {"android-phone", {1920, 1080, 420}},
      {"android-phone", {2176, 1812, 374}}};
  for (const auto& [device, screen] : screens) {
    SCOPED_TRACE(device);
    TestApp& app = startApp({.device = screen, .launch = {.device = device}});
    // Waits until the sign-in screen stands, since buttons measured earlier might not be in place.
    app.see("stateLogin.loginGuestBtn");
    app.run([] { expectWholeButtons(Screens::getState()); });
    app.tap("stateLogin.loginGuestBtn");
    app.until(isInLobby);
    app.run([] {
      const Rect port = DisplayPort::instance()->portBox();
      const LobbyView::Layers& layers = StateLobby::current()->view()->layers();
      // The background may reach beyond the port but must not end short of it, while the buttons
      // must lie within it.
      const Rect background = layers.asset->bounds();
      EXPECT_GE(background.right(), port.right());
      EXPECT_GE(background.bottom(), port.bottom());
      expectWholeButtons(layers.topBar);
      expectWholeButtons(layers.footer);
    });
  }
}

}  // namespace
}  // namespace bg

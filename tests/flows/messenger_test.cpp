/*
 * Signs players in through an outside messenger and checks what follows: the stored session,
 * contacts, messages, push and attribution. Tests tap and send text commands to the app, move time
 * with the fixture's clock and look into the local backend through `onServer`. An order such as
 * `messenger cancel` stays in force until another replaces it, so a sign-in that should succeed
 * later needs `messenger accept` first. Sign-in answers are links with a token, which some tests
 * build themselves.
 */
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/cookie.h"
#include "app/services/factory.h"
#include "desktop/phone/desktop_attribution.h"
#include "desktop/phone/desktop_push.h"
#include "framework/logs/logger.h"
#include "runtime/device/device.h"
#include "tests/flows/flow_test.h"
#include "tests/support/temp_folder.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

constexpr const char* LOGIN = "stateLogin.loginBtn";
constexpr const char* SETTINGS = "lobbyTopBar.settingsBtn";

std::int32_t userId() {
  return Globals->userId;
}

class Messenger : public FlowTest {
 protected:
  // The settings stay open afterwards, so a test can tap the same switch again directly. The last
  // 3 seconds leave time for a sign-in or sign-out.
  void flipSetting(TestApp& app, const Text& name) {
    app.tap(SETTINGS);
    clock().wind(1000);
    app.tap(name);
    clock().wind(3000);
  }
  // The request starts inside the app and its answer comes later, filling `ids` through a
  // reference while the test waits outside. An empty answer looks like no answer here, so the
  // player needs at least one contact.
  static std::vector<Text> contactIds(TestApp& app) {
    std::vector<Text> ids;
    const auto collect = [&](const SocialEvent& answer) {
      for (const Friend& each : answer.data.as<List<Friend>>()) ids.push_back(each.id);
    };
    app.run([&] {
      social()->getFriends(true, true, make<Promise>(Promise::Answer(social(), collect)));
    });
    app.until([&] { return !ids.empty(); });
    return ids;
  }
  std::vector<Text> pings() {
    return onServer([](local::Backend& server) { return server.messenger->pings(); });
  }
  static Text answerWith(const Text& token) {
    return "mv1001://auth-result?authorized,token=" + token;
  }
};

TEST_F(Messenger, APlayerStaysSignedInAndTheNextAccountFindsNothingOfTheFirst) {
  const TempFolder files;
  kill(messengerPlayerInLobby({.files = files.path}));
  TestApp& app = startApp({.files = files.path});
  // Given before the lobby is reached: with no messenger to ask, the second start can get there
  // just by what the first one stored in `files`.
  app.command("messenger not-installed");
  app.until(isInLobby);
  EXPECT_EQ(app.run(userId), 1001);
  EXPECT_THAT(contactIds(app), ::testing::Not(::testing::Contains("1001")));

  flipSetting(app, "login_btn");
  app.see("Guest 1002");
  EXPECT_TRUE(app.run([] { return Cookie::read(Cookie::MIRVO_TOKEN).isNull(); }));

  app.command("messenger accept");
  app.command("messenger account second");
  flipSetting(app, "login_btn");
  app.see("Player 1003");
  EXPECT_EQ(app.run([] { return Globals->userSocialId; }), "1003");
  // The first account's list lacked 1001, its own id, while the second account has 1001 as a
  // contact. A list left over from the first would fail here.
  EXPECT_THAT(contactIds(app), ::testing::Contains("1001"));
}

TEST_F(Messenger, EveryFailedSignInCanBeTriedAgain) {
  for (const char* device : {"android-phone", "iphone"}) {
    TestApp& app = startApp({.launch = {.device = device}});
    for (const std::string order :
         {"messenger refuse", "messenger cancel", "messenger not-installed", "messenger null-token",
          "server faults?api=get_profile&fail=lost&times=3",
          "server faults?api=get_profile&fail=500&times=1",
          "server faults?api=get_profile&fail=garbage&times=1"}) {
      // Replaces the messenger order of the round before. After `null-token`, for example, the
      // server faults would not be reached, as no token would come.
      app.command("messenger accept");
      app.command(order);
      app.tap(LOGIN);
      clock().wind(6000);
      const bool isTold = order == "messenger null-token" || order.starts_with("server");
      EXPECT_EQ(app.canTap("Ok"), isTold) << order;
      if (isTold) app.tap("Ok");
      EXPECT_TRUE(app.canTap(LOGIN)) << order;
      EXPECT_TRUE(app.run([] { return social()->getAccessToken().isNull(); })) << order;
    }
    const bool isIOS = device == std::string("iphone");
    EXPECT_THAT(app.world().device().opened(),
                ElementsAre(HasSubstr(isIOS ? "ios/mirvo" : "android/mirvo")));
    // Two lost replies are made up for by a third request, so one tap reaches the lobby. Three
    // lost replies ended in the dialog in the loop above.
    app.command("server faults?api=get_profile&fail=lost&times=2");
    app.tap(LOGIN);
    app.until(isInLobby);
  }
}

TEST_F(Messenger, AnUnansweredProfileRequestBringsTheButtonsBack) {
  TestApp& app = startApp();
  app.command("server faults?api=get_profile&fail=silence&times=1");
  app.tap(LOGIN);
  // After 5 seconds the request still counts as running; after 5 + 15 = 20 it has been given up
  // and the dialog stands there.
  clock().wind(5000);
  EXPECT_FALSE(app.canTap(LOGIN));

  clock().wind(15'000);
  app.tap("Ok");
  app.tap(LOGIN);
  app.until(isInLobby);
}

TEST_F(Messenger, AGuestWhoComesBackWithoutAnAnswerCanUseTheSwitchAgain) {
  TestApp& app = playerInLobby();
  app.command("messenger cancel");
  flipSetting(app, "login_btn");
  app.command("messenger accept");
  app.tap("login_btn");
  app.see("Player 1002");
}

TEST_F(Messenger, OnlyAnAnswerToAPendingSignInCounts) {
  // The server really issued this token, so a link that is ignored is ignored for its form or its
  // moment, not for its token.
  const Text token =
      onServer([](local::Backend& server) { return server.messenger->authorize("eve"); });
  TestApp& app = startApp();
  const auto ignores = [&](const Text& link) {
    app.command("open " + link);
    clock().wind(2000);
    return app.canTap(LOGIN);
  };
  EXPECT_TRUE(ignores(answerWith(token)));

  // A null token leaves the sign-in pending even after the dialog. From here a link is judged by
  // its scheme and host: two wrong ones are passed over, then the right one signs in.
  app.command("messenger null-token");
  app.tap(LOGIN);
  app.tap("Ok");
  EXPECT_TRUE(ignores("https://example.com/auth-result?authorized,token=" + token));
  EXPECT_TRUE(ignores("mv10012://auth-result?authorized,token=" + token));
  app.command("open " + answerWith(token) + ",scope=7");
  app.see("Player 1001");

  app.command("open " + answerWith("another"));
  EXPECT_EQ(app.run([] { return social()->getAccessToken(); }), token);
}

TEST_F(Messenger, ACancelledSignInSoonTakesNoMoreLinks) {
  const Text token =
      onServer([](local::Backend& server) { return server.messenger->authorize("eve"); });
  TestApp& app = startApp();
  app.command("messenger cancel");
  app.tap(LOGIN);
  clock().wind(5000);
  EXPECT_TRUE(app.canTap(LOGIN));

  // The messenger still cancels, yet a link can complete the sign-in for a while: 17 seconds after
  // the tap is too late, directly after the next tap is not.
  app.tap(LOGIN);
  clock().wind(17'000);
  app.command("open " + answerWith(token));
  clock().wind(2000);
  EXPECT_TRUE(app.canTap(LOGIN));

  app.tap(LOGIN);
  app.command("open " + answerWith(token));
  app.see("Player 1001");
}

TEST_F(Messenger, ATokenThatTheGameServerRefusesIsNotKept) {
  TestApp& app = startApp();
  app.command("messenger cancel");
  app.tap(LOGIN);
  app.command("open " + answerWith("guessed"));
  app.tap("Ok");
  EXPECT_TRUE(app.canTap(LOGIN));
  EXPECT_FALSE(app.run([] { return social()->isSocialAuthenticated(); }));
}

TEST_F(Messenger, DeliversEachKindOfMessage) {
  messengerPlayerInLobby().run([] {
    social()->invite("102");
    social()->sendGift("101");
    // The last argument decides about the link: with true the message to 103 can open the app,
    // with false the action of the one to 105 is empty.
    social()->inviteToPlay("103", "", "", "", true);
    social()->inviteToPlay("105", "", "", "", false);
    social()->sendGift("102");  // has no game to open
  });
  clock().wind(1000);
  std::vector<std::string> delivered;
  for (const auto& sent :
       onServer([](local::Backend& server) { return server.messenger->messages(); })) {
    delivered.push_back(sent.dest + " " + sent.tag + " " + sent.message["#caption"].as<Text>() +
                        " " + sent.message["#action"].as<Text>());
  }
  EXPECT_THAT(delivered, ::testing::UnorderedElementsAre(
                             "102 tag#2 Join ", "101 tag#3 Collect gift mv1001://open-app",
                             "103 tag#1 Play now mv1001://open-app", "105 tag#1 Play now "));
}

TEST_F(Messenger, PushFollowsThePlayersChoiceAndAttributionStartsOnce) {
  TestApp& app = playerInLobby();
  flipSetting(app, "notifications_btn");
  app.command("suspend");
  app.command("activate");
  app.until(isInLobby);
  // One flip of the switch unregisters, and the return from suspension unregisters again instead
  // of registering, so the choice outlasts the pause.
  EXPECT_THAT(app.run([] { return Extensions->push.as<DesktopPush>()->calls; }),
              ElementsAre("onDeviceReady", "register", "unregister", "unregister"));
  EXPECT_THAT(
      app.run([] { return Extensions->attribution.as<DesktopAttribution>()->calls; }),
      ElementsAre("setDeveloperKey ", "setAppUserId 1001", "sendTracking", "getConversionData"));
  EXPECT_THAT(pings(), ElementsAre("1001"));

  app.command("push token secret-push-token");
  clock().wind(1000);
  const Text logs = app.run(StaticFunctions::getTraces);
  EXPECT_THAT(logs, HasSubstr("setPwToken"));
  EXPECT_THAT(logs, ::testing::Not(HasSubstr("secret-push-token")));
}

}  // namespace
}  // namespace bg

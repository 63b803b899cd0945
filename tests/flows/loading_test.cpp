/*
 * These tests sign a player in, disturb the way to the lobby or the session behind it, and check
 * where the app ends up. Disturbances are ordered from the local server or made by switching the
 * network off, and the clock is wound past the waits they cause. Session values live in Globals
 * and differ for each app, so they are read through run or until. The parameterized test at the
 * end crosses four requests with six kinds of failure.
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/logs/logger.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "runtime/device/device.h"
#include "tests/flows/flow_test.h"

namespace bg {
namespace {

constexpr const char* GUEST = "stateLogin.loginGuestBtn";

// Reads the session's id, which changes with every new session. It has to be called inside an app,
// through run or until, because Globals belongs to that app.
Text guid() {
  return Globals->guid();
}

using Loading = FlowTest;

TEST_F(Loading, WalletAndExperienceFollowWhatTheServerPushes) {
  TestApp& ann = playerInLobby();
  EXPECT_EQ(ann.run([] { return MyWallet::instance()->currentBalance(); }), 5000);
  ann.command("server account?coins=900&level=5");
  // Both values have to be there at the same moment. The client is given 21 seconds to hear of a
  // change that was made on the server.
  ann.until(
      [] {
        return MyWallet::instance()->currentBalance() == 900 && MyXp::instance()->level() == 5;
      },
      21'000);
  ann.command("server push?key=upd_suspected");
  clock().wind(20'000);
  ann.see("WARNING!");
}

TEST_F(Loading, AnExpiredSessionStartsExactlyOneNewOne) {
  TestApp& ann = playerInLobby();
  const Text expired = ann.run(guid);
  const std::int32_t userId = ann.run([] { return Globals->userId; });
  int sessions = 0;
  ann.command("server faults?api=getXp&delay=5000&times=1");  // is refused in the new session
  // The session ends on the server alone. The client learns of it from the next call that is
  // refused.
  order("expire", {{"user", userId}});
  ann.run([&] {
    // The listener is added after the first session's config was created, so it counts later
    // sessions only. Three calls are refused together, yet the count must end at 1.
    App::addEventListener(AppEvent::APP_CONFIG_CREATED, {App::bus(), [&] { ++sessions; }});
    service()->getXp();
    service()->getLocations();
    MyWallet::instance()->getCoins();
  });
  clock().wind(60'000);
  EXPECT_EQ(sessions, 1);
  EXPECT_TRUE(ann.run(isInLobby));
  EXPECT_NE(ann.run(guid), expired);
  EXPECT_EQ(ann.run([] { return Globals->userId; }), userId);

  // The new session has to receive the server's changes as the old one did.
  ann.command("server account?coins=900");
  ann.until([] { return MyWallet::instance()->currentBalance() == 900; }, 21'000);
}

TEST_F(Loading, ADeepLinksSourceIsReportedOnceTheSessionIsThere) {
  TestApp& ann = startApp();
  // The link is opened before anyone has signed in, so its source has to be kept until there is a
  // session to report it in.
  ann.command("open " + ann.run([] { return Globals->ANDROID_COUPON_URL; }) +
              "?source=mail&affId=7");
  ann.tap(GUEST);
  ann.until(isInLobby);
  // The expression also demands an order: the affiliate id, then the setUserSource call, then the
  // source.
  EXPECT_THAT(ann.run(StaticFunctions::getTraces),
              ::testing::ContainsRegex(R"("affid":"7".*"setUserSource".*"source":"mail")"));
}

TEST_F(Loading, ANewerVersionEndsAtTheUpdatePopup) {
  TestApp& ann = startApp();
  ann.command("server version?newest=1.84.12");
  ann.tap(GUEST);
  ann.tap("updateVersionPopup.updateBtn");
  // An outage on top of the popup must neither remove it nor let the app slip into the lobby once
  // the network is back.
  ann.command("network off");
  ann.see("Retry");
  ann.command("network on");
  clock().wind(60'000);
  EXPECT_TRUE(ann.canTap("updateVersionPopup.updateBtn"));
  EXPECT_FALSE(ann.run(isInLobby));
  // The update button was tapped once, so one page was opened on the device. The later canTap does
  // not press it.
  EXPECT_EQ(ann.run([] { return World::current().device().opened().size(); }), 1u);
}

TEST_F(Loading, AGuestGetsBackInAfterALongOutage) {
  TestApp& ann = playerInLobby();
  ann.command("network off");
  clock().wind(31'000);
  // Retrying without a network ends at the message. From there the app has to recover by itself,
  // as nothing is tapped after the network returns.
  for (int i = 0; i < 3; ++i) ann.tap("Retry");
  ann.see("No Internet connection");
  ann.command("network on");
  ann.until(isInLobby);
  EXPECT_FALSE(ann.sees("No Internet connection"));
  EXPECT_TRUE(ann.run([] { return Globals->isGuest; }));
}

TEST_F(Loading, AGuestWhoSignsInBecomesTheMessengersUser) {
  TestApp& ann = playerInLobby();
  const Text asGuest = ann.run(guid);
  ann.run([] { Shell::instance()->openLoginPopup(); });
  clock().wind(1000);
  ann.tap("loginPopup.loginBtn");
  // A new id alone would also fit a renewed guest session, so the lobby and the guest flag are
  // checked with it.
  ann.until([&] { return guid() != asGuest && isInLobby() && !Globals->isGuest; });
}

TEST_F(Loading, ALoginThatWasGivenUpLeavesNoSessionToTheNextOne) {
  TestApp& ann = startApp();
  ann.command("server faults?api=mobileLogin&delay=18000&times=1");
  ann.tap(GUEST);
  // The reply that is 18 seconds late falls within these 20 seconds, before the next login starts.
  // If it left its user behind, the config and Globals would name different ids at the end.
  clock().wind(20000);
  ann.tap("Ok");
  ann.tap("stateLogin.loginBtn");
  ann.until(isInLobby);
  ann.run([] { EXPECT_EQ(StaticConfig->my_user_id, Globals->userId); });
}

/// The request that fails, and how.
class LoadingFault : public FlowTest,
                     public ::testing::WithParamInterface<std::tuple<std::string, std::string>> {};

TEST_P(LoadingFault, EndsOnAScreenWithAWayOn) {
  const auto [request, failure] = GetParam();
  TestApp& ann = startApp();
  // Without a times value the failure repeats for as long as the order stands. The bare order
  // after the wait lifts it, so that the way on can succeed.
  ann.command("server faults?api=" + request + "&fail=" + failure);
  ann.tap(GUEST);
  clock().wind(60'000);
  ann.command("server faults");
  // Which of these reports appears depends on the request and the failure, so they are accepted
  // for all combinations.
  for (const char* report : {"Server Error", "Failed to load config", "key=xp_rules"}) {
    ann.world().acceptIncidents(report);
  }

  // A failed login leads back to the login screen and a failed config offers a reload. The other
  // two requests must not keep the player from the lobby, so nothing is tapped for them.
  if (request == "mobileLogin") {
    ann.tap("Ok");
    ann.tap(GUEST);
  }
  if (request == "getConfig") ann.tap("Reload");
  ann.until(isInLobby, 5000);
  EXPECT_FALSE(ann.canTap("Reload"));
}

// Four requests times six failures give 24 tests, with names such as getConfig_401.
INSTANTIATE_TEST_SUITE_P(
    Each, LoadingFault,
    ::testing::Combine(::testing::Values("mobileLogin", "getConfig", "xp_rules", "taunts"),
                       ::testing::Values("silence", "401", "500", "garbage", "expired", "lost")),
    [](const auto& each) { return std::get<0>(each.param) + "_" + std::get<1>(each.param); });

}  // namespace
}  // namespace bg

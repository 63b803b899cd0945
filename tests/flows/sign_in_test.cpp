/*
 * Checks that apps in one process keep apart, how a fatal error is recorded, and that a stored
 * sign-in survives outages. The outage test first leaves a signed-in player's files behind, then
 * starts one app after another on them, each with its own trouble, and expects the same account in
 * the lobby. A garbled login answer comes last, because it ends the stored sign-in.
 */
#include "app/edition/globals.h"
#include "framework/errors/my_error_handler.h"
#include "runtime/network/network.h"
#include "tests/flows/flow_test.h"
#include "tests/support/temp_folder.h"

namespace bg {
namespace {

using SignIn = FlowTest;

TEST_F(SignIn, AppsRunSideBySide) {
  TestApp& ann = startApp();
  TestApp& bob = startApp({.device = TABLET});
  ann.tap("stateLogin.loginGuestBtn");
  // Both apps use the same control name, so the different answers show that each looks at its own
  // stage.
  EXPECT_FALSE(ann.canTap("stateLogin.loginGuestBtn"));
  EXPECT_TRUE(bob.canTap("stateLogin.loginGuestBtn"));
}

TEST_F(SignIn, AFatalErrorIsAnIncidentUntilItIsExpected) {
  TestApp& ann = startApp();
  ann.run([] { MyErrorHandler::throwError("nothing works"); });
  ann.see("Reload");
  EXPECT_THAT(ann.world().incidents(), ::testing::ElementsAre("[Throw] nothing works"));
  // Comes after the check of the incidents, since it accepts the error that would otherwise fail
  // the test.
  ann.expectReport("nothing works");
}

TEST_F(SignIn, OutlivesAnOutageUntilTheServerRefusesIt) {
  const TempFolder files;
  kill(messengerPlayerInLobby({.files = files.path}));
  const auto offline = [] { World::current().network().setOnline(false); };
  // An empty beforeStart runs nothing; offline cuts the network before the app's first step.
  const struct {
    std::function<void()> beforeStart;
    std::vector<Text> events;
  } outages[] = {
      {{}, {"network off", "wait 1000"}},
      {{}, {"see StateLoad", "wait 200", "network off", "wait 1500"}},
      {{}, {"see StateLoad", "server faults?api=getConfig&fail=lost&times=2"}},
      {{}, {"see StateLobby", "suspend", "network off", "activate", "wait 1000"}},
      {offline, {"suspend", "activate", "wait 40000"}},
      {{},
       {"see StateLobby", "server faults?api=mvLogin&fail=lost&times=2", "suspend", "activate"}},
      {{},
       {"see StateLobby", "network off", "until Retry", "wait 31000", "tap Retry", "wait 1000",
        "tap Retry", "wait 1000", "tap Retry", "wait 40000"}}};
  for (const auto& [beforeStart, events] : outages) {
    SCOPED_TRACE(events.back());
    TestApp& app = startApp({.files = files.path, .beforeStart = beforeStart});
    for (const Text& event : events) app.command(event);
    app.command("network on");
    app.until(isInLobby);
    // The same id shows that the outage has not led to a new account.
    EXPECT_EQ(app.run([] { return Globals->userId; }), 1001);
    kill(app);
  }

  TestApp& app = startApp({.files = files.path});
  app.until(isInLobby);
  app.command("server faults?api=mvLogin&fail=garbage");
  app.command("suspend");
  app.command("network off");
  app.command("activate");
  app.command("network on");
  app.tap("Ok");
  EXPECT_TRUE(app.canTap("stateLogin.loginBtn"));
}

}  // namespace
}  // namespace bg

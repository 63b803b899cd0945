/*
 * Opens the developer panel of running apps, uses its entries and checks their effects. In
 * production the panel depends on the list of testers, which is read anew when the app resets; the
 * other tests launch with the state "DEV". The helper use leaves the panel closed again, so tests
 * can chain entries and look at the screen between them.
 */
#include "app/debug/test_unit.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "devtools/panel/init_test_unit.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

class DeveloperPanel : public MatchFlowTest {
 protected:
  static TestApp::Options development(const TestDevice& device = PHONE) {
    return {.device = device, .launch = {.state = "DEV"}};
  }

  /// Opens the panel, taps an entry on whichever page it is, and closes the panel.
  static void use(TestApp& app, const Text& entry) {
    // The panel may open on a later page, so the search first goes back to the first page and then
    // forward until the entry can be tapped. The entry has to be on one of the pages.
    app.tap("testUnit.openBtn");
    while (app.canTap("<")) app.tap("<");
    while (!app.canTap(entry)) app.tap(">");
    app.tap(entry);
    app.command("tap-if testUnit.openBtn");
  }

  // The old lobby still counts as a lobby until the reset takes effect, so the state object must
  // also be a different one.
  static void waitForNewLobby(TestApp& app, const Ref<StateBase>& old) {
    app.until([&] { return isInLobby() && Screens::getState() != old; });
  }
};

TEST_F(DeveloperPanel, ShowsInProductionToListedTestersOnly) {
  TestApp& ann = playerInLobby();
  const Text id = std::to_string(userIdOf(ann));
  const auto reloadWith = [&](const Text& testers) {
    // Kept before the reset, as the wait below compares the new lobby with it.
    const Ref<StateBase> lobby = ann.run(Screens::getState);
    ann.run([&] {
      Testers->TESTER_IDS = testers;
      Shell::instance()->resetApp();
    });
    waitForNewLobby(ann, lobby);
  };
  EXPECT_FALSE(ann.sees("testUnit.openBtn"));
  // For id 1001 the list is "7,10010". The id is only the beginning of an entry in it, so a search
  // for the bare text would wrongly let her in.
  reloadWith("7," + id + "0");
  EXPECT_FALSE(ann.sees("testUnit.openBtn"));
  EXPECT_FALSE(ann.run([] { return TestUnit::isActive("SHOW_VERSION"); }));

  // A space after the comma must not keep a listed tester out.
  reloadWith("7, " + id);
  use(ann, "BOT_STUCK");
  // A further reset shows that an entry once switched on stays on.
  reloadWith(id);
  EXPECT_TRUE(ann.run([] { return TestUnit::isActive(TestUnitsEnum::BOT_STUCK); }));
}

TEST_F(DeveloperPanel, SlowsTheFrameRateAndShowsIt) {
  TestApp& ann = playerInLobby(development(TABLET));
  use(ann, "SHOW_FPS");
  // A frame every 33 ms gives 1000 / 33 = 30.3 fps, and one every 250 ms gives 4.0.
  ann.see("30.3 fps");
  use(ann, "SLOW_FRAME_RATE");
  ann.see("4.0 fps");
  // Using an entry a second time switches it off, so the usual rate returns.
  use(ann, "SLOW_FRAME_RATE");
  ann.see("30.3 fps");
  use(ann, "SHOW_FPS");
  EXPECT_FALSE(ann.sees("30.3 fps"));
}

TEST_F(DeveloperPanel, StartsAPrivateMatchFromATypedString) {
  TestApp& ann = regularInLobby(development());
  TestApp& bob = regularInLobby(development(TABLET));
  // Both type the same string, which is what brings them together. The waiting starts after both
  // have entered it.
  for (TestApp* app : {&ann, &bob}) {
    use(*app, "quick match");
    app->tap("matchStringInput");
    app->command("type club");
    app->tap("Enter");
  }
  waitForMatch(ann);
  waitForMatch(bob);
  EXPECT_TRUE(ann.run([] { return Screens::currentStateIs(Screens::MULTI); }));
}

TEST_F(DeveloperPanel, CopiesALogDumpWithoutSecrets) {
  TestApp& ann = messengerPlayerInLobby(development());
  // A match is played first, so that the log covers the search and the room as well as the
  // sign-in.
  seekMatch(ann);
  waitForMatch(ann);
  use(ann, "show logs");
  ann.run([] {
    const Text dump = World::current().device().clipboard();
    // Proves that the clipboard holds a log, since an empty text would pass the checks for
    // secrets.
    EXPECT_THAT(dump, HasSubstr("logged in"));
    for (const Text& secret :
         {Globals->guid(), social()->getAccessToken(), Globals->HASH_KEY, Globals->STATIC_KEY,
          Globals->USER_DATA_KEY, Globals->APPSFLYER_DEVELOPER_KEY,
          StaticConfig->config->extra_args.md5}) {
      EXPECT_THAT(dump, Not(HasSubstr(secret)));
    }
  });
}

TEST_F(DeveloperPanel, DimsWhatIsClickedWithControlHeld) {
  TestApp& ann = playerInLobby(development());
  // Takes a member function of Input, so that the same click can be tried after keyUp and after
  // keyDown.
  const auto alphaAfterClick = [&](auto pressKey) {
    ann.run([&] { (Input::current().*pressKey)({.code = KeyEvent::CONTROL}); });
    ann.tap("testUnit.openBtn");
    return ann.run(
        [] { return World::current().stage().objectAt(Input::current().place())->alpha(); });
  };
  // No key was pressed before, so keyUp leaves Control released and the click is a plain one.
  EXPECT_EQ(alphaAfterClick(&Input::keyUp), 1);
  EXPECT_EQ(alphaAfterClick(&Input::keyDown), 0.5);
}

}  // namespace
}  // namespace bg

/*
 * Takes apps through sign-in, suspension, resumption and refusal, and checks what becomes of the
 * session: its guid, the lobby, the next match. The fixture starts the apps, text commands drive
 * both the app and the server, and code given to run reads the state inside that app's world. Most
 * scenarios open a gap with a delayed or changed server answer, let something else happen in it,
 * then wait well past the late answer before they check.
 */
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/shell.h"
#include "config/locations/level.h"
#include "framework/logs/logger.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

using ::testing::AllOf;
using ::testing::ContainsRegex;
using ::testing::HasSubstr;
using ::testing::Not;

using Session = MatchFlowTest;

TEST_F(Session, OutlivesWhatArrivesDuringItsSignIn) {
  TestApp& ann = playerInLobby();
  // The two seconds of delay keep the sign-in that activate starts open, so that the command sent
  // right after it falls into the middle.
  ann.command("server faults?api=mobileLogin&delay=2000");
  // Pairs what arrives with a regular expression for the request that has to follow. In the first
  // one the .* also ask for an order: affid, then setUserSource, then source.
  const std::pair<const char*, const char*> arrivals[] = {
      {R"(push notification {"source":"spring","affId":"7","onStart":true})",
       R"("affid":"7".*"setUserSource".*"source":"spring")"},
      {"push token abc", R"("setPwToken")"},
      {"attribution fail", "INSTALL_CONVERSATION_FAILED"}};
  for (const auto& [command, request] : arrivals) {
    SCOPED_TRACE(command);
    ann.command("suspend");
    ann.command("activate");
    ann.command(command);
    ann.until(isInLobby);
    // Read once the lobby is back and compared 30 s later: a second sign-in in that time would
    // show as another guid.
    const Text guid = ann.run([] { return Globals->guid(); });
    ann.command("wait 30000");
    EXPECT_TRUE(ann.run(isInLobby));
    EXPECT_EQ(ann.run([] { return Globals->guid(); }), guid);
    EXPECT_THAT(std::string(ann.run(StaticFunctions::getTraces)),
                AllOf(ContainsRegex(request), Not(HasSubstr("refused without a guid"))));
  }
}

TEST_F(Session, BeginsOnThePageWhoseSocialScriptIsBlocked) {
  TestApp& ann = startApp({.launch = {.edition = "web"}});
  ann.command("page-fail qdr.backgammon.initFacebook");
  // The limit is below the default of 60 s, so a start that waits long for the script fails here.
  ann.until(isInLobby, 20'000);
  ann.command("wait 1000");
  ann.command("page gotFacebookInit");  // far too late
  ann.tap("lobbyTopBar.buyBtn");
  ann.see("coinsStore.buyBtn");
}

TEST_F(Session, IsNotEndedByABoardThatTheLastOneWasLoading) {
  TestApp& ann = playerInLobby();
  ann.run([] { Level::getLevel(1)->boardUrl = "http://nowhere.localhost/board.vxf"; });
  ann.tap("location_1");
  ann.see("Loading Board...");
  ann.command("suspend");
  ann.command("activate");
  ann.until(isInLobby);
  // Gives the board load left over from before the suspension time to end, so that it could still
  // disturb the lobby before a match is sought.
  ann.command("wait 5000");
  seekMatch(ann);
  waitForMatch(ann);
}

TEST_F(Session, LetsAPlayerLeaveAStartThatTheServerDoesNotAnswer) {
  TestApp& ann = playerInLobby();
  ann.command("server faults?api=getRoom&delay=17000");
  ann.tap("location_1");
  // The answer is held back for 17 s, so at 14 s the start is still open and cannot be closed. The
  // tap that follows waits up to 10 s more for the button.
  ann.command("wait 14000");
  EXPECT_FALSE(ann.canTap("close_btn"));
  ann.tap("close_btn");
  ann.command("wait 60000");  // the late replies change nothing
  EXPECT_TRUE(ann.run(isInLobby));
  EXPECT_FALSE(ann.sees("GeneralPopup"));
  ann.command("server faults");
  ann.tap("location_1");
  ann.until([] { return Screens::currentStateIs(Screens::GAME); });
}

TEST_F(Session, IsRenewedAfterTheMatchOfAPlayerWhoWasAwayForTooLongOrSignedIn) {
  onServer([](local::Backend& server) {
    const Value& config = server.accounts->config().document()["config"];
    config["ftrs"]["idletime"].as<Dict>().set("minutes", 4);
  });
  // The idle limit above is 4 minutes. The first case stays away for 300,000 ms, which is 5
  // minutes, and comes back as a guest. The second stays within the limit with 3 minutes, but
  // signs in.
  const struct {
    std::vector<Text> events;
    bool isGuestAfterwards;
  } cases[] = {{{"deactivate", "wait 300000", "activate"}, true},
               {{"tap loginPopup.loginBtn", "wait 180000"}, false}};
  for (const auto& [events, isGuestAfterwards] : cases) {
    SCOPED_TRACE(events.front());
    TestApp& ann = playerInBotMatch();
    const auto guid = [&] { return ann.run([] { return Globals->guid(); }); };
    const Text first = guid();
    ann.run([] { Shell::instance()->openLoginPopup(); });
    settle();
    for (const Text& event : events) ann.command(event);  // meanwhile the move clock runs out
    ann.command("wait 3000");
    EXPECT_TRUE(ann.sees("endGamePopup.closeBtn"));
    // The old session has to last while the result is shown; the new guid is due after the return
    // to the lobby.
    EXPECT_EQ(guid(), first);
    ann.run([] { Shell::instance()->backToLobby(); });
    ann.until(isInLobby);
    EXPECT_NE(guid(), first);
    EXPECT_EQ(ann.run([] { return Globals->isGuest; }), isGuestAfterwards);
    kill(ann);
  }
}

TEST_F(Session, IsRefusedToABlockedPlayerInPlainWords) {
  const auto setBlock = [&](const char* type) {
    onServer([&](local::Backend& server) {
      const Value& settings = server.accounts->config().document()["custom_init_info"]["custom"];
      settings.as<Dict>().set("blockType", type);
    });
  };
  // The wait comes before the check, so a refusal that shows briefly and gives way to something
  // else does not pass.
  const auto expectRefusal = [](TestApp& app) {
    app.command("wait 30000");
    EXPECT_TRUE(app.sees("Your account is blocked.\nPlease write to\nsupport@localhost"));
  };
  setBlock("full");
  TestApp& ann = startApp();
  ann.tap("stateLogin.loginGuestBtn");
  expectRefusal(ann);
  ann.command("suspend");
  ann.command("activate");
  expectRefusal(ann);
  ann.tap("Back");
  ann.until([] { return Screens::currentStateIs(Screens::LOGIN); });
  // The web edition signs in without a tap, so the refusal is expected right after the start.
  TestApp& bob = startApp({.launch = {.edition = "web"}});
  expectRefusal(bob);
  bob.tap("Retry");
  expectRefusal(bob);

  // Ann is back at the login screen and Bob still at the refusal, so lifting the block is tried
  // from both places.
  setBlock("off");
  ann.tap("stateLogin.loginGuestBtn");
  ann.until(isInLobby);
  bob.tap("Retry");
  bob.until(isInLobby);
}

}  // namespace
}  // namespace bg

/*
 * Plays a match that the web player wins, stakes the win on double or nothing until it is lost,
 * and buys the loss back through the page. A repeated request for the same match must not pay
 * again.
 */
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "localserver/game/match/match_states.h"
#include "model/player/my_wallet.h"
#include "room/client/room_logic.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

using RecoupFlow = MatchFlowTest;

TEST_F(RecoupFlow, ThePagesPurchaseBringsBackALostDrawOnce) {
  order("account", {{"wins", 3}});
  order("tips", {{"seen", "all"}});
  TestApp& ann = startApp({.device = TABLET, .launch = {.edition = "web"}});
  ann.until(isInLobby);
  TestApp& bob = regularInLobby();
  for (TestApp* app : {&ann, &bob}) seekMatch(*app);
  for (TestApp* app : {&ann, &bob}) waitForMatch(*app);
  bob.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });

  for (const char* button : {"endGamePopup.closeBtn", "offerPlayDONPopup.doubleBtn"}) {
    ann.see(button);
    ann.command("wait 500");  // the popup pops in
    ann.tap(button);
  }
  // Doubles again after every win, so the loop ends at the first lost draw, whatever the draws
  // bring.
  for (ann.see("winDonPopup.closeBtn"); ann.sees("You Won"); ann.see("winDonPopup.closeBtn")) {
    ann.tap("winDonPopup.doubleBtn");
  }
  const std::int32_t id = userIdOf(ann);
  const auto match = onServer(
      [&](local::Backend& server) { return server.accounts->get(id).load<local::LastMatch>(); });
  // Worked out before the purchase, as the balance afterwards must be exactly this much.
  const std::int32_t recouped = coinsOf(ann).wallet + match.lostInDraw;
  ASSERT_GT(match.lostInDraw, 0);

  ann.tap("winDonPopup.recoupBtn");
  ann.tap("recoupLossPopup.recoupBtn");
  ann.until([&] { return MyWallet::instance()->currentBalance() == recouped; });
  // Asks once more for the match already recouped.
  ann.run([&] { service()->recoupCoins(match.id); });
  ann.command("wait 2000");
  EXPECT_EQ(coinsOf(ann).wallet, recouped);
}

}  // namespace
}  // namespace bg

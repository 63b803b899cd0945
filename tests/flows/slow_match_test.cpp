/*
 * Plays matches over a link of varying delay, with random pauses between taps, so that messages
 * and taps cross in different orders from seed to seed. A scenario often has more than one right
 * outcome: a tap may come too late, or a rematch may not begin. The tests therefore look at which
 * outcome came about and check that both players, or the app and the server's record, agree on it.
 */
#include "config/static_config.h"
#include "model/stats.h"
#include "popups/game_screen.h"
#include "room/client/room_logic.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/long_runs.h"

namespace bg {
namespace {

/// Matches in which one tap or message overtakes another.
class SlowMatch : public MatchFlowTest, public ::testing::WithParamInterface<int> {
 protected:
  // The parameter seeds the base class here and random_ below, so it varies the pauses of the test
  // as well.
  SlowMatch() : MatchFlowTest(static_cast<std::uint64_t>(GetParam())) {
    network().setConditions({.shortest = 30, .longest = 200});
  }

  static bool isPlaying(TestApp& app) {
    // Off the game screen there may be no current screen, so the pointer is tested before it is
    // used.
    return app.run(
        [] { return GameScreen::current() && GameScreen::current()->isGameInProgress(); });
  }
  /// Ends the match, and waits until the result's buttons stand still.
  void resign(TestApp& app) {
    app.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
    clock().wind(5000);
  }
  /// Whether a match begins on the screen where the last one was played. If so, it has to go on.
  bool beginsRematch(TestApp& app) {
    // Kept as a plain address for comparison and never followed, since the screen may be gone by
    // then. A match on another screen is a new search and not a rematch.
    const auto screen = app.run([] { return GameScreen::current().get(); });
    const auto isOnScreen = [&] {
      return app.run([&] { return GameScreen::current().get() == screen; });
    };
    // A rematch has 5 s to begin. If it does, it must still run on the same screen 10 s later,
    // which catches one that the search breaks off.
    if (!clock().windUntil([&] { return isOnScreen() && isPlaying(app); }, 5000)) return false;
    clock().wind(10'000);
    EXPECT_TRUE(isOnScreen() && isPlaying(app));
    return true;
  }

  Random random_{static_cast<std::uint64_t>(GetParam())};
};

// Range leaves out its end, so a size of 4 gives the seeds 1 to 4.
INSTANTIATE_TEST_SUITE_P(Seeds, SlowMatch, ::testing::Range(1, 1 + runSize(4, 40)));

TEST_P(SlowMatch, EachAcceptedDoubleRaisesTheStakeUpToThePoorersCoins) {
  TestApp& ann = regularInLobby();
  TestApp& bob = regularInLobby({.device = TABLET});
  const std::int32_t poorer = 250 + random_.below(600);
  ann.command("server account?coins=" + std::to_string(poorer));
  bob.command("server account?coins=" + std::to_string(poorer + random_.below(300)));
  for (TestApp* app : {&ann, &bob}) seekMatch(*app);
  for (TestApp* app : {&ann, &bob}) waitForMatch(*app);

  // The loop follows the stake that both apps should show. With 700 coins for the poorer and a
  // stake of 400, the next accepted double gives min(800, 700) = 700, and the loop ends.
  for (std::int32_t stake = MIN_BET; stake < poorer;) {
    TestApp* const next = nextToAct({ann, bob});
    if (!next) return;  // a short match
    // Asked first, because an offer has to be answered before play goes on. The expected stake
    // rises here, on acceptance, and not where the double is offered.
    if (next->canTap("doublePopup.doubleBtn")) {
      next->tap("doublePopup.doubleBtn");
      stake = std::min(2 * stake, poorer);
      for (TestApp* app : {&ann, &bob}) {
        app->until([&] { return GameScreen::current()->currentBet() == stake; }, 5000);
      }
    } else if (next->canTap("game.doubleBtn")) {
      next->tap("game.doubleBtn");
    } else {
      next->command("turn");
    }
  }
}

TEST_P(SlowMatch, NoNoticeFlashesWhileAMatchBegins) {
  TestApp& ann = regularInLobby();
  seekMatch(ann);
  const auto isWaiting = [&] { return ann.sees("Waiting for Opponent"); };
  // Stops at whichever comes first, so a notice that shows before the match is caught by the next
  // check.
  EXPECT_TRUE(clock().windUntil([&] { return isPlaying(ann) || isWaiting(); }, 60'000));
  EXPECT_FALSE(isWaiting());
}

TEST_P(SlowMatch, ASearchForANewOpponentLeavesABegunRematchAlone) {
  const auto [ann, bob] = playersInMatch();
  resign(bob);
  ann.tap("endGamePopup.rematchBtn");
  bob.see("rematch_bubble");
  bob.tap("endGamePopup.rematchBtn");
  // The random pause puts the next tap before, into or after the start of the rematch. By then the
  // button may be gone, hence tap-if.
  clock().wind(random_.below(800));
  ann.command("tap-if endGamePopup.playAgainBtn");
  const bool isRematch = beginsRematch(ann);
  EXPECT_EQ(isPlaying(bob), isRematch);
}

TEST_P(SlowMatch, ASearchForANewOpponentLeavesARematchWithTheBotAlone) {
  TestApp& ann = playerInBotMatch();
  // A certain yes from the bot leaves the timing of the tap as the thing that varies.
  ann.run([] { StaticConfig->config->opponent.rematch.accept_rematch_probability = 1; });
  resign(ann);
  ann.tap("endGamePopup.rematchBtn");
  clock().wind(100 + random_.below(300));
  ann.command("tap-if endGamePopup.playAgainBtn");
  // The result is not needed: either outcome will do, and the helper itself fails if a rematch
  // begins and then stops.
  beginsRematch(ann);
}

TEST_P(SlowMatch, AMatchCountsOnlyWithAnAgreedStake) {
  TestApp& ann = regularInLobby();
  TestApp& bob = regularInLobby();
  for (TestApp* app : {&ann, &bob}) seekMatch(*app);
  clock().windUntil([&] { return isPlaying(ann); }, 60'000);
  // Resigning this soon after the start may come before the stake is agreed, in which case
  // currentBet is still 0.
  clock().wind(random_.below(100));
  resign(ann);
  const std::int32_t staked = ann.run([] { return GameScreen::current()->currentBet(); });
  for (TestApp* app : {&ann, &bob}) {
    EXPECT_TRUE(app->canTap("endGamePopup.closeBtn"));
    const std::int32_t matches = app->run([] { return StaticConfig->my_user->totalMatches(); });
    // These players start with 5 matches, so 6 means that this one was counted. Both must follow
    // the stake that Ann saw.
    EXPECT_EQ(matches, staked == 0 ? 5 : 6);
  }
}

TEST_P(SlowMatch, WhoLeavesAsTheOpponentAcceptsTheRematchLosesNothing) {
  const auto [ann, bob] = playersInMatch();
  resign(bob);
  // Reads the server's account instead of Bob's app. The id is captured once, when the lambda is
  // made.
  const auto bobsRecord = [&, id = userIdOf(bob)] {
    const local::Profile now =
        onServer([&](local::Backend& server) { return server.accounts->get(id).profile(); });
    return std::tuple(now.wins, now.losses, now.coins);
  };
  const auto before = bobsRecord();
  ann.tap("endGamePopup.rematchBtn");
  bob.see("rematch_bubble");
  bob.tap("endGamePopup.rematchBtn");
  clock().wind(random_.below(800));
  ann.command("tap-if endGamePopup.closeBtn");
  clock().wind(5000);
  // Ann's tap came too late and the rematch goes on, so there is no departure to check.
  if (isPlaying(ann)) return;
  EXPECT_EQ(bobsRecord(), before);
  EXPECT_FALSE(bob.run([] { return Stats->isWinner; }));
  // The two notices tell the cases apart: Ann left before the rematch began, or after it. The
  // second one offers a new search, which has to lead to a match.
  if (bob.sees("Opponent left")) return;  // before the rematch
  bob.see("Opponent has left the match");
  bob.tap("opponentLeftPopup.playBtn");
  waitForMatch(bob);
}

}  // namespace
}  // namespace bg

#include "popups/game_screen.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/long_runs.h"

namespace bg {
namespace {

/// Matches in which one tap or message overtakes another.
class SlowMatch : public MatchFlowTest, public ::testing::WithParamInterface<int> {
 protected:
  SlowMatch() : MatchFlowTest(static_cast<std::uint64_t>(GetParam())) {
    network().setConditions({.shortest = 30, .longest = 200});
  }

  Random random_{static_cast<std::uint64_t>(GetParam())};
};

INSTANTIATE_TEST_SUITE_P(Seeds, SlowMatch, ::testing::Range(1, 1 + runSize(4, 40)));

TEST_P(SlowMatch, EachAcceptedDoubleRaisesTheStakeUpToThePoorersCoins) {
  TestApp& ann = regularInLobby();
  TestApp& bob = regularInLobby({.device = TABLET});
  const std::int32_t poorer = 250 + random_.below(600);
  ann.command("server account?coins=" + std::to_string(poorer));
  bob.command("server account?coins=" + std::to_string(poorer + random_.below(300)));
  for (TestApp* app : {&ann, &bob}) seekMatch(*app);
  for (TestApp* app : {&ann, &bob}) waitForMatch(*app);

  for (std::int32_t stake = MIN_BET; stake < poorer;) {
    TestApp* const next = nextToAct({ann, bob});
    if (!next) return;  // a short match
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

}  // namespace
}  // namespace bg

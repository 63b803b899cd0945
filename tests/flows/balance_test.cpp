/*
 * Counts the COINS events in the lobby within about a minute of quick bonus, store and purchase
 * taps on a slow network, for the seeds 1 to 4, and fails at 15 or more.
 */
#include "app/services/factory.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

class BalanceFlow : public MatchFlowTest, public ::testing::WithParamInterface<int> {
 protected:
  BalanceFlow() : MatchFlowTest(static_cast<std::uint64_t>(GetParam())) {
    network().setConditions({.shortest = 125, .longest = 300});
  }
};

INSTANTIATE_TEST_SUITE_P(Seeds, BalanceFlow, ::testing::Range(1, 5));

TEST_P(BalanceFlow, QuickTapsInTheLobbyCauseOnlyAFewQuestionsForTheBalance) {
  TestApp& ann = regularInLobby();
  std::size_t balances = 0;
  // The listener goes in before the first tap, so that no event is missed.
  ann.run([&] {
    service()->listen(BGLoaderEvent::COINS, {service(), [&balances] { ++balances; }});
  });
  ann.tap("megaBonus.collectBtn");
  ann.tap("lobbyTopBar.storeBtn");
  ann.command("wait 800");
  ann.tap("item_1/item.buyWithCoinsBtn");
  clock().wind(60000);
  EXPECT_LT(balances, 15u);
}

}  // namespace
}  // namespace bg

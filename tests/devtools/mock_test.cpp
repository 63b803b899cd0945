/*
 * Checks that each mock reply is built anew, so that a caller may change one without affecting
 * others.
 */
#include "devtools/local/mock.h"

#include "tests/support/world_test.h"

namespace bg {
namespace {

using Mocks = WorldTest;

TEST_F(Mocks, EachCallGivesANewReply) {
  for (const auto& reply :
       {Mock::getVirtualItems, Mock::getStoreConfig, Mock::getSpecialSale, Mock::getOpponent,
        Mock::getMiniGameConfig, Mock::getMiniGameResult, Mock::getSpinResult,
        Mock::getFriendsLeaderboard, Mock::getTopLeaderboard, Mock::getLeaderboardUserInfo,
        Mock::getOfferProviderParams}) {
    const Value fresh = reply();
    reply().as<Dict>().set("changed", true);
    // A dictionary shared between calls would show the change here; a changed source would show in
    // the next comparison.
    EXPECT_TRUE(fresh["changed"].isNull());
    EXPECT_EQ(reply(), fresh);
  }
  EXPECT_EQ(Mock::getSlotPrizes().as<List<Value>>().size(), 3U);
}

}  // namespace
}  // namespace bg

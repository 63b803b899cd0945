/*
 * Checks the daily ranking and its prizes by crediting coins and winding the clock over whole
 * days. Finished days are judged at the next sign-in, which leaves an update on the account and
 * raises the prize count. Since takeUpdates() also empties the updates, each check sees just what
 * came after the one before.
 */
#include "localserver/social/rankings.h"
#include "tests/localserver/backend_test.h"

namespace bg::local {

namespace {

constexpr std::int64_t DAY = 24 * 60 * 60 * 1000;

TEST_F(BackendTest, RanksMatchWinsOfThePeriodAndAwardsTheDayOnce) {
  const Player ann = signIn("ann");
  // Gives the first place of a day: archive 0 is the running day and -1 the one before.
  const auto best = [&](const char* type, std::int32_t archive) {
    return call(ann, "getLeaderboard",
                {{"type", type}, {"period", "daily"}, {"archive", archive}})["positions"][0];
  };
  ann.account.credit(900'000, "match");
  ann.account.credit(50, "gift");
  // The gift of 50 is left out, or this would be 900,050.
  EXPECT_EQ(best("earns", 0)["value"], Value(900'000));
  EXPECT_NE(best("earns", -1)["userId"], Value(ann.account.id()));

  announceRise(*server->accounts, ann.account);
  EXPECT_THAT(ann.account.takeUpdates()["upd_tournament_moved_up"], IsJson(R"({"position": 1})"));
  // The place has not changed since the last call, so there is nothing to tell.
  announceRise(*server->accounts, ann.account);
  EXPECT_FALSE(ann.account.takeUpdates().has("upd_tournament_moved_up"));

  clock().wind(DAY);
  EXPECT_EQ(best("earns", -1)["value"], Value(900'000));
  signIn("ann");
  EXPECT_THAT(ann.account.takeUpdates()["upd_tournament_wins"],
              IsJson(R"({"position": 1, "prize_id": 1})"));
  signIn("ann");
  EXPECT_EQ(server->api->configOf(ann.account)["user_info"]["ld_prizes"][0]["count"], Value(1));
}

TEST_F(BackendTest, JudgesEachDaySinceTheLastSignInOnceAndTellsTheBestPlace) {
  const Player ann = signIn("ann");
  for (const std::int32_t earned : {900'000, 900'000, 1}) {
    ann.account.credit(earned, "match");
    clock().wind(DAY);
  }
  // Adds a fourth day without earnings. Of the four, the first two win a prize, yet one update
  // reports them.
  clock().wind(DAY);
  signIn("ann");
  EXPECT_THAT(ann.account.takeUpdates()["upd_tournament_wins"],
              IsJson(R"({"position": 1, "prize_id": 1})"));
  signIn("ann");
  EXPECT_FALSE(ann.account.takeUpdates().has("upd_tournament_wins"));
  EXPECT_EQ(server->api->configOf(ann.account)["user_info"]["ld_prizes"][0]["count"], Value(2));
}

TEST_F(BackendTest, ServesShareIcons) {
  for (const std::string name : {"Won_x1", "Won_x3", "Level_31"}) {
    EXPECT_EQ(get("/client/icons/Share/" + name + ".jpg").status, 200) << name;
  }
}

}  // namespace

}  // namespace bg::local

#include "app/edition/globals.h"
#include "runtime/formats/md5.h"
#include "tests/localserver/backend_test.h"
#include "tests/support/temp_folder.h"

namespace bg::local {
namespace {

using Bonuses = BackendTest;

TEST_F(Bonuses, RefusesASecondSpinAndASecondCollectAlsoAfterARestart) {
  const TempFolder folder;
  const auto restart = [&] {
    server = nullptr;
    server = make<Backend>(BackendOptions{.data = folder.path / "accounts.db"});
    return signIn("ann");
  };
  const Player before = restart();
  const Dict me{{"user_id", before.account.id()}};
  const Value won = call(before, "spin");
  EXPECT_EQ(call(before, "collectMegaBonusStage", me)["success"], true);

  const Player ann = restart();
  EXPECT_EQ(call(ann, "getSpins"), 0);
  EXPECT_EQ(call(ann, "spin")["reason"], "UserHasNoSpins");
  EXPECT_EQ(call(ann, "collectMegaBonusStage", me)["success"], false);
  EXPECT_EQ(call(ann, "getMegaBonusStage", me)["stage"], 2);
  EXPECT_EQ(ann.account.coins().wallet, 5000 + won["totalBonus"].as<std::int32_t>() + 100);
}

TEST_F(Bonuses, SettlesASideBetOnceAndOnlyWithItsSignatureAndItsDice) {
  const Player ann = signIn("ann");
  const auto report = [&](bool isWon, const std::string& signedOutcome) {
    const Text hash = md5("1001double_six" + signedOutcome + "100" + Globals->STATIC_KEY);
    return ask(ann, "processGbEvent",
               {{"hash", hash}, {"event", "double_six"}, {"win", isWon}, {"bet", 100}});
  };
  const auto roll = [&](const Roll& dice) { server->books->noteRoll(ann.account.id(), dice); };
  roll({6, 5});
  EXPECT_EQ(report(true, "false").status, 400);
  EXPECT_EQ(report(true, "true").status, 400);
  EXPECT_EQ(takeViolations().size(), 2U);

  roll({5, 5});
  for (int i = 0; i < 2; ++i) report(false, "false");
  EXPECT_EQ(ann.account.coins().wallet, 5000 - 5);
  roll({6, 6});
  for (int i = 0; i < 2; ++i) report(true, "true");
  EXPECT_EQ(ann.account.coins().wallet, 5000 - 5 - 5 + 160);
  EXPECT_EQ(takeViolations().size(), 1U);
}

TEST_F(Bonuses, MatchesALateSideBetToItsOwnRoll) {
  const Player ann = signIn("ann");
  const auto appTime = [&] { return clock().now(); };
  const auto report = [&](const std::string& event, std::int64_t sentAt) {
    const Text hash = md5("1001" + event + "true100" + Globals->STATIC_KEY);
    return call(ann, "processGbEvent",
                {{"hash", hash}, {"event", event}, {"win", true}, {"bet", 100}, {"time", sentAt}});
  };
  const auto roll = [&](const Roll& dice) { server->books->noteRoll(ann.account.id(), dice); };
  call(ann, "betRollGbEvent", {{"time", appTime()}});
  roll({5, 5});
  clock().wind(2000);
  const std::int64_t first = appTime();
  clock().wind(5000);
  roll({6, 6});
  clock().wind(2000);
  EXPECT_EQ(report("double_five", first)["success"], true);
  EXPECT_EQ(report("double_six", appTime())["success"], true);
}

}  // namespace
}  // namespace bg::local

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
  const auto report = [&](const std::string& signedOutcome) {
    const Text hash = md5("1001double_six" + signedOutcome + "100" + Globals->STATIC_KEY);
    return ask(ann, "processGbEvent",
               {{"hash", hash}, {"event", "double_six"}, {"win", true}, {"bet", 100}});
  };
  call(ann, "betRollGbEvent");
  EXPECT_EQ(report("false").status, 400);
  for (const Roll& roll : {Roll{6, 5}, Roll{5, 5}}) server->books->noteRoll(ann.account.id(), roll);
  EXPECT_EQ(report("true").status, 400);

  server->books->noteRoll(ann.account.id(), {6, 6});
  report("true");
  report("true");
  call(ann, "betRollGbEvent");
  EXPECT_EQ(report("true").status, 400) << "the roll is spent";
  EXPECT_EQ(takeViolations().size(), 3U);
  EXPECT_EQ(ann.account.coins().wallet, 5000 - 5 + 160);
}

}  // namespace
}  // namespace bg::local

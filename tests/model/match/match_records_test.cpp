/*
 * Checks the records made around a match: the balance before a double-or-nothing bet, waits sent
 * to analytics, the report on a suspicious win and the sounds of a location. The tests share
 * ModelTest's setup, which starts them in the MOBILE_PROD edition, and then change the settings
 * they depend on.
 */
#include "app/services/kont_agent.h"
#include "framework/t.h"
#include "model/match/don_data.h"
#include "model/match/my_tracker.h"
#include "model/sounds.h"
#include "model/special_reports.h"
#include "tests/model/model_test.h"

namespace bg {
namespace {

using MatchRecords = ModelTest;
using ::testing::ElementsAre;

TEST_F(MatchRecords, DoubleOrNothingKnowsTheBalanceBeforeIt) {
  const auto lost = DONData::from(parseJson(R"({"result": false, "bets": 200,
      "coins": {"wallet": 500, "reserved": 50}, "recoup": {"old_price": 2, "new_price": 1}})"));
  // The wallet already includes the outcome, so a lost stake is added back, 500 + 200, and a won
  // one is subtracted. The current balance leaves out reserved coins, 500 - 50.
  EXPECT_EQ(lost->prevWalletBalance, 700);
  EXPECT_EQ(lost->currentBalance, 450);
  EXPECT_FALSE(lost->isWithRecoup());
  Environment::init(Environment::LOCAL);
  // The same record now answers differently, so the edition is looked up at the call and not while
  // parsing.
  EXPECT_TRUE(lost->isWithRecoup());

  const auto won =
      DONData::from(parseJson(R"({"result": true, "bets": 200, "coins": {"wallet": 500}})"));
  EXPECT_EQ(won->prevWalletBalance, 300);
  EXPECT_FALSE(DONData::from(parseJson(R"({"status": "error"})")));
}

TEST_F(MatchRecords, EachTrackedWaitEndsInOneEvent) {
  struct Analytics final : AnalyticsClient {
    void trackEvent(std::int32_t, const Text& name, const Dict& parameters) override {
      const auto seconds = parameters["subtype3"].as<Text>();
      events.push_back(parameters["subtype2"].as<Text>() + " " + seconds + " " + name);
    }
    std::vector<std::string> events;
  };
  const auto analytics = make<Analytics>();
  KontAgent::shared->client = analytics;
  KontAgent::setUp("key", false, 7);

  MyTracker::betStarted();
  MyTracker::moveCoinsStarted();
  clock().wind(11'900);
  MyTracker::betSuccess();
  // Recorded as an event, but it does not restart the wait: the final 12 is 11.9 s + 0.1 s from
  // the first start. For the bet, 11.9 s is cut to 11.
  MyTracker::moveCoinsStarted();
  clock().wind(100);
  MyTracker::moveCoinsFinished();
  MyTracker::gameEnded();
  EXPECT_THAT(analytics->events,
              ElementsAre("Bet_Started  21", "Move_Coins_Started  21", "Bet_Success 11 21",
                          "Move_Coins_Started  21", "MoveCoins_Timeout 12 21"));
}

TEST_F(MatchRecords, AWinAgainstTheBotIsReportedOnlyWhileLogsAreCollected) {
  for (const bool collects : {false, true}) {
    T::getCustom().set("collect_logs", collects);
    SpecialReports::init();
    SpecialReports::userSusepectedOfCheatingBot("m-1", List<Value>::make());
    EXPECT_EQ(expectReport(), collects ? "user suspected of cheating bot" : "");
  }
}

TEST_F(MatchRecords, ALocationsNameChoosesItsSounds) {
  // Names are case-sensitive, so "vegas" gets none of the leather sounds. Brazil differs from it
  // in the rolls alone.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"Vegas", "bg_piece_dropped_leather", "bg_dice_roll_leather_5"},
      {"Brazil", "bg_piece_dropped", "bg_dice_roll_grass"},
      {"vegas", "bg_piece_dropped", "bg_dice_roll_8"}};
  for (const auto& [name, piece, lastRoll] : cases) {
    const auto location = make<Level>();
    location->name = name;
    Sounds::loadLocationSounds(location);
    EXPECT_EQ(Sounds::pieceSound(), piece);
    EXPECT_EQ(Sounds::rollSounds().last(), lastRoll);
  }
}

}  // namespace
}  // namespace bg

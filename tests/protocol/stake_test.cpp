/*
 * Exercises stakes, which hold a quantity per id, from parsing and arithmetic to the wire form.
 * Results are mostly compared through the text from encode(). Parsing has a side effect that the
 * first test relies on: the description in a stake's text fills RewardDictionary. Token amounts
 * depend on Stake::default_league_stage_id(), a shared setting that has to be assigned before use.
 */
#include "protocol/stake.h"

#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "protocol/catalogue.h"
#include "protocol/reward_info.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class StakeTest : public WorldTest {
 protected:
  static Stake stake(const char* text) { return Stake::convertStringToStake(text); }
};

TEST_F(StakeTest, IsReadFromItsText) {
  // A bare 5 is a quantity with an empty id, and an element with quantity 0 is dropped from the
  // stake. In the second text 10 stands before 9, which fits an order by text, not by number.
  const std::pair<const char*, const char*> good[] = {
      {"", ""}, {"10:5, 9:-3", "10:5:,9:-3:"}, {"5", ":5:"}, {"7:0:isToken=true", ""}};
  for (const auto& [text, encoded] : good) EXPECT_EQ(stake(text).encode(), encoded) << text;
  EXPECT_TRUE(RewardDictionary::getReward("7")->isToken);
  EXPECT_EQ(RewardDictionary::getReward("8"), nullptr);
  stake("9:1:isToken=false&name=Cup&imageURL=cup.png&value=12.5&rewardClass=x");
  // 12.5 loses its fraction, and the x given as rewardClass is read as 0 instead of being refused.
  EXPECT_EQ(RewardDictionary::getReward("9")->value, 12);
  EXPECT_EQ(RewardDictionary::getReward("9")->rewardClass, 0);

  // A repeated id breaks the sorting rule, and quantities must be in plain form, so neither a
  // leading zero nor a space is accepted.
  const std::pair<const char*, const char*> bad[] = {{"7:1,7:2", "must be sorted"},
                                                     {"7:01", "An assertion failed"},
                                                     {"7: 5", "An assertion failed"},
                                                     {"a:1:b:c", "bad stake="},
                                                     {"7:1:name=x", "assertAndGet:"}};
  for (const auto& [text, why] : bad) {
    try {
      stake(text);
      ADD_FAILURE() << text;
    } catch (const Error& error) {
      EXPECT_NE(error.message().find(why), std::string::npos) << error.message();
    }
  }
}

TEST_F(StakeTest, KnowsItsArithmetic) {
  EXPECT_EQ(stake("7:5").addStake(stake("7:-5,9:2")).encode(), "9:2:");
  // Id 9 is missing on the right and counts as 0, so it vanishes from the minimum; id 7 gives
  // min(5, 3) = 3.
  EXPECT_EQ(stake("7:5,9:2").min(stake("7:3")).encode(), "7:3:");
  EXPECT_EQ(stake("7:5").divideBy(2).encode(), "7:2:");
  // 5 / 2 is cut to 2 above, but 1 / 2 would leave nothing and is refused.
  EXPECT_THROW(stake("7:1").divideBy(2), Error);
  EXPECT_TRUE(stake("7:5").stakesEqual(stake("7:5")));
  EXPECT_TRUE(stake("7:5").lessOrEqual(stake("7:6,9:1")));
  EXPECT_FALSE(stake("7:5").lessOrEqual(stake("9:1")));
  EXPECT_THROW(stake("7:5").tokensInLeague(), Error);
  Stake::default_league_stage_id() = "7";
  EXPECT_EQ(stake("7:5").tokensInLeague(), 5);
}

TEST_F(StakeTest, IsMadeOfCoins) {
  EXPECT_TRUE(Stake::createStakeFromTokens(0).isEmpty());
  Stake::default_league_stage_id() = "7";
  EXPECT_EQ(Stake::createStakeFromTokens(5).encode(), "7:5:");
  // The number given replaces the tokens already in the stake instead of adding to them: 5 with 8
  // gives 8, and 0 removes id 7.
  const std::tuple<const char*, std::int32_t, const char*> cases[] = {{"7:5,9:2", 0, "9:2:"},
                                                                      {"7:5,9:2", 8, "7:8:,9:2:"},
                                                                      {"", 3, "7:3:"},
                                                                      {"9:2", 3, "7:3:,9:2:"}};
  for (const auto& [before, tokens, after] : cases) {
    EXPECT_EQ(Stake::createStakeFromStakeAndTokens(stake(before), tokens).encode(), after);
  }
}

TEST_F(StakeTest, TravelsAsItsWireFormAndMayBeMissing) {
  const Value value = stake("7:50");
  EXPECT_EQ(
      QDRJSON::stringify(value),
      "{ $Stake$ \"stakeElements\":[{ $StakeElementData$ \"description\":\"\" , \"id\":\"7\" , "
      "\"quantity\":50}]}");
  EXPECT_EQ(value.as<Record>().type().id, recordType<StakeData>().id);

  StakeData received = stake("7:50");
  EXPECT_EQ(received.postDeserialize(), value);
  Catalogue::registerAll();
  EXPECT_EQ(SerializableClass::deserializeString(QDRJSON::stringify(value)), value);
  EXPECT_TRUE(Value(Stake()).isNull());
  EXPECT_TRUE(Value().as<Stake>().isNull());
}

}  // namespace
}  // namespace bg

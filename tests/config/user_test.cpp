/*
 * Checks how a user is looked up by id, filled from stored pairs and written back as pairs. Each
 * test starts from the same small config, whose template gives unknown users their first values.
 * updateFromPairs then overwrites only the fields that its pairs name, and asPairs gives the list
 * that a peer can pass to its own updateFromPairs.
 */
#include "config/user.h"

#include "framework/texts.h"
#include "tests/support/config_test.h"

namespace bg {
namespace {

class UserTest : public ConfigTest {
 protected:
  UserTest() {
    load(R"({"league_stage_id": 7, "extra_args": {"user_id": 5},
             "unknown_user_template": {"params": {"name": "Guest", "tokens": "7:100", "xp_level": 3}},
             "user_info": {"params": {"name": "Ann+M%C3%BCller", "stats": "0,0", "is_new": true}}})");
  }
};

TEST_F(UserTest, IsOneObjectPerId) {
  const Ref<User> user = User::staticGet(9);
  EXPECT_EQ(User::staticGet(9), user);
  // The id -1 is shared by nobody: two calls give two objects.
  EXPECT_NE(User::staticGet(-1), User::staticGet(-1));

  EXPECT_EQ(user->name(), "Guest");
  user->addWin();
  user->addLose();
  EXPECT_EQ(user->totalMatches(), 2);
  EXPECT_TRUE(User::staticGet(10)->isFirstMatch()) << "the template must stay as it is";
}

TEST_F(UserTest, TakesFromItsStoredDataOnlyWhatIsThere) {
  const Ref<User> user = User::staticGet(9);
  // Texts are URL-decoded: %25 is a percent sign, a plus is a space, %2B is a plus, and the last
  // percent sign stays because no digits follow it. The stats become "12,7", which makes 19
  // matches.
  user->updateFromPairs({{"name", "100%25+%2B+50%"}, {"ld_prizes", "%5B"}, {"stats", "12%2C7"}});
  EXPECT_EQ(user->name(), "100% + 50%");
  EXPECT_TRUE(user->params.ld_prizes.empty());
  EXPECT_EQ(user->totalMatches(), 19);
  EXPECT_EQ(user->xp_level(), 3);
  EXPECT_FALSE(user->isUnknownUserTemplate);
  // Stats may also come as a list, here 3 + 4 = 7, and a name of 5000 letters is cut to 100.
  user->updateFromPairs({{"stats", List<Value>{3, 4}}, {"name", std::string(5000, 'n')}});
  EXPECT_EQ(user->name().size(), 100);
  EXPECT_EQ(user->totalMatches(), 7);
}

TEST_F(UserTest, TakesCoinsAsAStakeOrItsText) {
  const Ref<User> user = User::staticGet(9);
  user->updateFromPairs({{"tokens", "7:20"}});
  EXPECT_EQ(user->tokensInLeague(), 20);
  user->updateFromPairs({{"tokens", Stake::createStakeFromTokens(30)}});
  EXPECT_EQ(user->tokensInLeague(), 30);
  // Unusable coins neither throw nor change the 30 from before, and the name beside them is still
  // taken.
  for (const Value& odd : {Value("many"), Value(Record(StakeElementData()))}) {
    user->updateFromPairs({{"name", "x"}, {"tokens", odd}});
    EXPECT_EQ(user->name(), "x");
    EXPECT_EQ(user->tokensInLeague(), 30);
  }
}

TEST_F(UserTest, StoresItsDataSoThatPeersReadTheSame) {
  StaticConfig->my_user->params.ld_prizes = {Dict{{"count", 2}, {"name", "Cup, \"gold\""}}};
  StaticConfig->my_user->setTokensInLeague(500);
  const List<StringEntry> pairs = StaticConfig->my_user->asPairs();
  const auto peer = make<User>();
  peer->updateFromPairs(pairs);
  EXPECT_EQ(Value(peer->asPairs()), Value(pairs));
  EXPECT_EQ(peer->name(), "Ann Müller");
  EXPECT_EQ(peer->params.ld_prizes[0]["count"], Value(2));
  EXPECT_FALSE(peer->params.is_new);

  std::vector<Text> keys;
  for (const StringEntry& pair : pairs) keys.push_back(pair.key);
  EXPECT_EQ(StaticFunctions::join(keys, " "),
            "is_male name avatar_url tokens game_rating playingSince stats channelId xp_level "
            "ld_prizes");
  EXPECT_EQ(pairs[2].value, Value("")) << "a picture that is not there";
}

}  // namespace
}  // namespace bg

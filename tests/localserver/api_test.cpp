/*
 * Sends requests to a local game server and checks its replies, the stored accounts and the
 * recorded violations. BackendTest supplies the server and the helpers: call returns a reply as
 * data, while ask and post give the answer with its status. ann is signed in before each test body
 * and has id 1001, so the next new account gets 1002. A test that provokes violations collects
 * them with takeViolations.
 */
#include "app/edition/globals.h"
#include "localserver/accounts/progression.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/md5.h"
#include "tests/localserver/backend_test.h"

#include <set>

namespace bg::local {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct Spins {
  // An account with no saved spins loads this default of 2.
  std::int32_t left = 2;
};
FIELDS(Spins, left)

class ApiTest : public BackendTest {
 protected:
  Value configOf(const Player& player) { return call(player, "getConfig")["config"]; }

  const Player ann = signIn("ann");
};

TEST_F(ApiTest, AnIdentityKeepsItsAccountAndSharesItWithNoOther) {
  const auto idOf = [&](const char* method, const char* field, const char* secret) {
    return parseJson(post({{"method", method}, {field, secret}}).text())["user_id"];
  };
  EXPECT_EQ(idOf("mobileLogin", "deviceId", "ann"), 1001);
  EXPECT_EQ(idOf("mobileLogin", "deviceId", "ben"), 1002);
  // The same text under another kind of login is another identity, hence a new account.
  EXPECT_EQ(idOf("fbLogin", "accessToken", "ann"), 1003);
  EXPECT_TRUE(idOf("mvLogin", "token", "guessed").isNull());
  EXPECT_TRUE(idOf("fbLogin", "accessToken", "").isNull());
}

TEST_F(ApiTest, RefusesUnknownSessionsMethodsAndFields) {
  EXPECT_EQ(ask({ann.account, "guessed"}, "getXp").status, 401);
  EXPECT_EQ(post({{"method", "getXp"}}).status, 401);
  EXPECT_EQ(ask(ann, "getRich").status, 501);
  for (const Value& userId : List<Value>{nullptr, "many", 1.5, true, Dict::make()}) {
    EXPECT_EQ(ask(ann, "getCoins", {{"userId", userId}}).status, 400) << jsonText(userId);
  }
  EXPECT_EQ(await({.url = server->config->url("/Api.ashx"), .body = HttpBody::text("[")}).status,
            400);
  // One for each of the six requests answered with 400; the refusals with 401 and 501 add none.
  EXPECT_EQ(takeViolations().size(), 6);

  get("/expire?user=1001");
  EXPECT_EQ(ask(ann, "getXp").status, 401);
}

TEST_F(ApiTest, AnOperationThatIsDeclinedChangesNothing) {
  // Saves, announces and only then pays, so a declined payment must undo the two steps before it.
  server->api->add("buySpin", [](const Call& call) -> Value {
    const Spins spins{call.account.load<Spins>().left + 1};
    call.account.save(spins);
    call.account.push("upd_store");
    call.account.debit(call.get<std::int32_t>("price"), "spin");
    return spins;
  });
  // Fetches the updates already waiting, so that the reply checked below can hold nothing but
  // success.
  call(ann, "getEventMessages");
  EXPECT_EQ(call(ann, "buySpin", {{"price", 5001}})["status"], "error");
  EXPECT_THAT(call(ann, "getEventMessages"), IsJson(R"({"success": true})"));
  // 3 is the default 2 plus one; 4 would mean that the declined purchase had been kept.
  EXPECT_THAT(call(ann, "buySpin", {{"price", 5000}}), IsJson(R"({"left": 3, "events":
      {"upd_store": true, "upd_coins": {"wallet": 0, "reserved": 0}}})"));
}

TEST_F(ApiTest, UpdatesWaitForAReplyThatTheirPlayerReads) {
  const Player ben = signIn("ben");
  ann.account.reserve("match", 100);
  // Neither these replies nor ben's poll may use up ann's update.
  configOf(ann);
  call(ann, "deleteTutorial", {{"name", "XpBar"}});
  call(ben, "getEventMessages");
  // Asks about ben's coins, with 0 reserved, while the attached event carries ann's own 100
  // reserved.
  EXPECT_THAT(call(ann, "getCoins", {{"userId", ben.account.id()}}), IsJson(R"({"wallet": 5000,
      "reserved": 0, "events": {"upd_coins": {"wallet": 5000, "reserved": 100}}})"));
  EXPECT_TRUE(call(ann, "getEventMessages")["events"].isNull());
}

TEST_F(ApiTest, TheConfigurationIsThePlayersOwn) {
  // Shapes the account that ben gets on signing in, with level 7 and 123 coins, while ann, already
  // signed in, still counts as new.
  EXPECT_EQ(get("/account?level=7&coins=123&wins=2&name=B%2Bn").status, 200);
  get("/tips?seen=all");
  const Player ben = signIn("ben");
  call(ann, "deleteTutorial", {{"name", "XpBar"}});
  call(ann, "purchaseLevel", {{"location", 3}});

  const Value bens = configOf(ben);
  EXPECT_EQ(bens["extra_args"]["user_id"], 1002);
  EXPECT_EQ(bens["xp_info"]["level"], 7);
  const Value& params = bens["user_info"]["params"];
  EXPECT_THAT((List<Value>{params["name"], params["tokens"], params["stats"], params["is_new"]}),
              IsJson(R"(["B%2Bn", "1:123:", "2,0", false])"));
  EXPECT_EQ(bens["game_tutorials"][0]["show"], false);
  EXPECT_EQ(bens["levels"][2]["unlock_purchased"], false);

  const Value anns = configOf(ann);
  EXPECT_EQ(anns["user_info"]["params"]["is_new"], true);
  EXPECT_EQ(anns["world_tutorials"][0]["show"], true);
  EXPECT_THAT(anns["world_tutorials"][1], IsJson(R"({"name": "XpBar", "show": false})"));
  EXPECT_EQ(call(ann, "getLocations")["l"][2]["unlock_purchased"], true);
}

TEST_F(ApiTest, TheConfigurationNamesTheServersOwnAddresses) {
  const Value config = configOf(ann);
  EXPECT_THAT(jsonText(config), Not(HasSubstr(":8080")));
  EXPECT_EQ(config["room_parameters"]["rooms"][0]["all_java_ips"],
            "127.0.0.1:9000:socket,127.0.0.1:8081:polling");
  EXPECT_TRUE(config["xp_rules"].isNull());
  EXPECT_EQ(parseJson(await({config["xp_rules_inc"].as<Text>()}).text())[0]["name"], "Double_1_1");
}

TEST_F(ApiTest, ServesWhatTheConfigurationNames) {
  const Text config = jsonText(configOf(ann));
  std::set<std::string> addresses;
  // Each address runs up to the closing quote; the set drops repeats, so each is fetched once.
  for (std::size_t at = 0; (at = config.find("http://", at)) != std::string::npos; ++at) {
    addresses.insert(config.substr(at, config.find('"', at) - at));
  }
  for (const std::string& address : addresses) {
    // The tournament hub does not exist yet.
    if (address.ends_with("/signalr")) continue;
    const HttpAnswer answer = await({address});
    EXPECT_EQ(answer.status, 200) << address;
    const bool isPicture = address.find(".png") != std::string::npos;
    // Has to hold both ways: a .png starts with the PNG signature and other answers do not.
    EXPECT_EQ(charsOf(answer.body).starts_with("\x89PNG"), isPicture) << address;
  }
}

TEST_F(ApiTest, AnActionEarnsXpOnlyWithItsSignature) {
  const auto act = [&](std::int32_t count, const Text& signedCount) {
    // The signature covers the action id, the count, the method, the time and the player's guid,
    // so changing the count alone breaks it.
    const Text key = md5(Globals->STATIC_KEY + "7" + signedCount + "xpAction1000" + ann.guid);
    const Dict fields{{"time", 1000}, {"count", count}, {"actionId", 7}, {"actionKey", key}};
    return ask(ann, "xpAction", fields).status;
  };
  EXPECT_EQ(act(2, "2"), 200);
  EXPECT_EQ(act(3, "2"), 400);
  // Correctly signed, yet refused for the count itself.
  EXPECT_EQ(act(1000, "1000"), 400);
  EXPECT_EQ(call(ann, "getXp")["xp"], 6);
  EXPECT_THAT(takeViolations(), ElementsAre(HasSubstr("signature"), HasSubstr("counts")));
}

TEST_F(ApiTest, EachLevelPaysItsBonusAndIsAnnouncedOnce) {
  // Level 1 takes 150: 149 announces nothing, and 11 more make 160, which is level 2 with 10 left
  // over.
  ann.account.addXp(149);
  EXPECT_THAT(call(ann, "getXpMessages")["messages"], IsJson("[]"));
  ann.account.addXp(11);
  EXPECT_THAT(call(ann, "getXpMessages"), IsJson(R"({"messages": [
      {"category": "XPMessage", "type": "LevelUp", "bonus": 400, "xp": 10, "level": 2,
       "next_level_xp": 200},
      {"category": "XPMessage", "type": "LevelUnlock", "level_id": 2, "is_first_level": true}],
      "events": {"upd_xp": true, "upd_coins": {"wallet": 5400, "reserved": 0}}})"));

  // Crosses two more levels at once. The bonus is 100 times the level squared: 900 for level 3 and
  // 1600 for level 4, on top of the 400 already paid.
  ann.account.addXp(progression::xpToLeave(2) + progression::xpToLeave(3));
  const auto messages = call(ann, "getXpMessages")["messages"].as<List<Value>>();
  ASSERT_EQ(messages.size(), 3);
  EXPECT_EQ(messages.last()["is_first_level"], false);
  EXPECT_EQ(ann.account.coins().wallet, 5400 + 900 + 1600);
}

TEST_F(ApiTest, ABonusMessageStaysUntilItIsDeleted) {
  for (const char* match : {"one", "two"}) {
    ann.account.leaveMessage(
        {{"category", "BonusMessage"}, {"type", "InviteFriend"}, {"matchString", match}});
  }
  const auto count = [&](const char* match) {
    const Dict fields{{"types", List<Value>{"BonusMessage"}}, {"matchString", match}};
    return call(ann, "readBonusMessage", fields)["messages"].as<List<Value>>().size();
  };
  // Reading the other kind of message must leave these in place, and so must reading them twice.
  call(ann, "getXpMessages");
  EXPECT_EQ(count("one"), 1);
  EXPECT_EQ(count("one"), 1);
  // The id joins category and type; matchString picks out one of the two messages that share it.
  call(ann, "deleteBonusMessage", {{"id", "BonusMessage_InviteFriend"}, {"matchString", "one"}});
  EXPECT_EQ(count("one"), 0);
  EXPECT_EQ(count("two"), 1);
}

TEST_F(ApiTest, FailsAsOrdered) {
  // Status 0 means that no answer came. In the last row the purchase is made and only its reply is
  // lost; it has to stand last because the level stays bought, which would spoil the check in a
  // row after it.
  const struct {
    std::string fail;
    std::int32_t status;
    const char* body;
    bool isCarriedOut;
  } cases[] = {{"silence", 0, "", false},
               {"401", 401, "", false},
               {"500", 500, "", false},
               {"garbage", 200, "<html>", false},
               {"expired", 200, "\"401\"", false},
               {"lost", 0, "", true}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.fail);
    get("/faults?api=purchaseLevel&times=1&fail=" + each.fail);
    // Must not use up the fault, which is meant for purchaseLevel.
    call(ann, "getXp");
    const HttpAnswer answer = ask(ann, "purchaseLevel", {{"location", 2}});
    EXPECT_EQ(answer.status, each.status);
    EXPECT_THAT(answer.text(), HasSubstr(each.body));
    EXPECT_EQ(ann.account.hasBought(2), each.isCarriedOut);
    call(ann, "purchaseLevel", {{"location", 3}});
  }
  EXPECT_EQ(get("/faults?api=all&fail=typo").status, 400);

  get("/faults?api=all&delay=5000");
  const auto timeOf = [&](const Text& method) {
    const std::int64_t start = clock().now();
    call(ann, method);
    return clock().now() - start;
  };
  EXPECT_GE(timeOf("getXp"), 5000);
  get("/faults");
  EXPECT_LT(timeOf("getXp"), 5000);
}

TEST_F(ApiTest, AClientCannotForgeLinesOfTheLog) {
  // The sink holds a reference to this local, so it is cleared before the test ends.
  std::vector<Text> log;
  *logSink = [&](const Text& line) { log.push_back(line); };
  ask(ann, "a\nb\x1b[2J");
  *logSink = nullptr;
  // The line break and the escape byte each become a question mark.
  EXPECT_THAT(log, ElementsAre("There is no operation a?b?[2J"));
}

TEST_F(ApiTest, AListOfTheWrongKindIsRefused) {
  EXPECT_EQ(post({{"method", "billingDetails"}, {"productIds", true}}).status, 400);
  EXPECT_EQ(takeViolations().size(), 1);
}

TEST_F(ApiTest, NonsenseDoesNotPileUp) {
  const auto stateSize = [&] {
    return server->accounts->database().value("SELECT total(length(json)) FROM states");
  };
  call(ann, "deleteTutorial", {{"name", "XpBar"}});
  const Value before = stateSize();
  call(ann, "deleteTutorial", {{"name", "no such tip"}});
  EXPECT_EQ(stateSize(), before);

  for (int i = 0; i < 200; ++i) ask(ann, "getRoom");
  // 200 refused requests leave 100 entries, so the record has an upper bound.
  EXPECT_EQ(takeViolations().size(), 100);
}

TEST_F(ApiTest, APollThatNeverGreetsIsClosed) {
  const HttpAnswer answer = await(
      {.url = server->config->url("/j.java"), .body = HttpBody::form({{"id", "x"}, {"num", 5}})});
  EXPECT_EQ(answer.text(), "This connection is closed");
}

}  // namespace
}  // namespace bg::local

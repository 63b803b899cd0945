/*
 * Feeds the bot scripted replies from the move service and checks what it makes of them. The first
 * tests ask the bot directly and then reply, as a reply belongs to a pending request. The others
 * play matches through the controller: a seed settles who begins, the replies give the win
 * chances, and the entries stored at the server show what the bot did.
 */
#include "match/bot/bot.h"

#include "config/locations/level.h"
#include "match/bot/bot_chat.h"
#include "match/bot/bot_user.h"
#include "model/match/game.h"
#include "room/referee/turn_trial.h"
#include "rules/back_gammon_board.h"
#include "tests/match/controller/controller_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

constexpr std::int32_t BOT_FIRST = 4;
constexpr std::int32_t PLAYER_FIRST = 5;

class BotTest : public ControllerTest {
 protected:
  // The arguments are pasted into the JSON as they are, so a test can send null for a chance, or
  // several steps as a comma-separated list without brackets.
  void reply(const std::string& redWin, const std::string& greenWin, const std::string& move = "") {
    service_->answer("getOpponentMove", R"({"move": [)" + move +
                                            R"(], "probabilities": {"redWin": )" + redWin +
                                            R"(, "greenWin": )" + greenWin + "}}");
  }
  void ask(std::int32_t turn) {
    bot_->getBotMove({{"move_number", turn}}, {bot_, [this] { ++answers_; }});
  }

  const Ref<Bot> bot_ = make<Bot>();
  int answers_ = 0;
};

TEST_F(BotTest, ReadsTheServicesPointsForItsOwnColour) {
  const std::string move = R"({"from": "bar", "to": 6}, {"from": "6", "to": "off"})";
  bot_->setColor(true);
  ask(0);
  reply("0.8", "0.2", move);
  // For red a point p becomes column 26 - p, so 6 gives 20, with 1 for the bar and 27 for off.
  // Points may come as numbers or as strings.
  EXPECT_THAT(bot_->getMove(), ElementsAre(1, 20, 20, 27));
  EXPECT_EQ(bot_->getWinProbability(), 0.8);

  bot_->setColor(false);
  ask(1);
  reply("0.8", "0.2", move);
  // For green p becomes p + 1, so 6 gives 7, with 26 for the bar and 0 for off.
  EXPECT_THAT(bot_->getMove(), ElementsAre(26, 7, 7, 0));
  EXPECT_EQ(bot_->getWinProbability(), 0.2);

  // A chance of null or a step without its target voids the whole reply, yet the bot still calls
  // back, which makes four answers in all.
  for (const auto& [green, steps] : {std::pair{"null", ""}, {"0.2", R"({"from": 6})"}}) {
    ask(2);
    reply("0.8", green, steps);
    EXPECT_FALSE(bot_->getMove());
    EXPECT_EQ(bot_->getWinProbability(), -1);
  }
  EXPECT_EQ(answers_, 4);
}

TEST_F(BotTest, DoesNotTakeALateReplyForTheNextOne) {
  ask(1);
  // This is half the move time in milliseconds, after which the bot answers without a reply.
  clock().wind(Level::getFirst()->secondsPerMove * 500 + 100);
  EXPECT_EQ(answers_, 1);
  ask(3);
  // The reply to turn 1 comes after its request has timed out, so it must not pass for the one to
  // turn 3.
  reply("0.1", "0.9");
  EXPECT_EQ(answers_, 1);
  reply("0.6", "0.4");
  EXPECT_EQ(answers_, 2);
  EXPECT_EQ(bot_->getWinProbability(), 0.4);
}

TEST_F(BotTest, DoublesOnlyAboveSeventyPercent) {
  start({ME}, BOT_FIRST);
  EXPECT_EQ(server_->turns.back().milliSecondsInTurn, 2000 * Game->secondsPerMove);
  reply("0.70", "0.30");
  waitFor("roll");
  EXPECT_TRUE(server_->stored("offerDouble_bot").empty());
  endMatch();

  game_->init();
  start({ME}, BOT_FIRST);
  reply("0.71", "0.29");
  waitFor("offerDouble_bot");
  clock().wind(200);
  tap("doublePopup.beaverBtn");
  // The server still holds the first match's roll, so the second one is awaited. The double has
  // raised the stake to 2 and the beaver to 4.
  waitFor("roll", 2);
  EXPECT_THAT(server_->stored("beaver"), ElementsAre(Value(4)));
}

TEST_F(BotTest, AcceptsADoubleOnlyAboveThirtyPercent) {
  for (const auto& [chance, answer] : {std::pair{"0.31", "double_bot"}, {"0.3", "reject"}}) {
    game_->init();
    start({ME}, BOT_FIRST);
    reply("0.5", "0.5");
    // Even chances let the bot play its opening turn without doubling; one more board state marks
    // the end of that turn.
    waitFor("boardState", server_->stored("boardState").size() + 1);
    tap("game.doubleBtn");
    clock().wind(200);
    reply(chance, "0.7");
    waitFor(answer);
    clock().wind(200);
    endMatch();
  }
  EXPECT_EQ(Value(server_->result), Value(List<PlayerMatchOver>{{ME, 100, 100}}));
}

TEST_F(BotTest, PlaysALegalMoveInPlaceOfOneThatTheEngineRefuses) {
  start({ME}, PLAYER_FIRST);
  playMyTurn();
  reply("0.5", "0.5", R"({"from": 24, "to": "off"})");
  // The set-up, the player's turn and the bot's turn store one state each.
  waitFor("boardState", 3);
  EXPECT_TRUE(game_->isMyTurn());
}

TEST_F(BotTest, BecomesTheOpponentUnlessTheServerRefuses) {
  int failures = 0;
  const BotUserSource::Request request{.onFail = {bot_, [&] { ++failures; }}};
  BotUser->tryGetOpponent(request);
  service_->fail("getOpponent");
  expectReport();
  BotUser->tryGetOpponent(request);
  service_->answer("getOpponent", R"({"user_id": -1})");
  EXPECT_EQ(failures, 2);
  EXPECT_FALSE(Game->opponent);

  // The reply names no prizes, yet the bot must hold at least two of its first one, while the
  // player's own entry keeps its count of 0.
  const Dict myPrize{{"priority", 5}, {"count", 0}};
  StaticConfig->my_user->params.ld_prizes = {myPrize};
  BotUser->tryGetOpponent(request);
  service_->answer("getOpponent", R"({"user_id": 90, "matching": "GoodDay",
                                      "params": {"name": "Rosa", "xp_level": 100}})");
  ASSERT_TRUE(Game->opponent);
  EXPECT_TRUE(Game->opponent->isBot && Bot::isStupidBot());
  EXPECT_EQ(Game->opponent->name(), "Rosa");
  EXPECT_GE(Game->opponent->params.ld_prizes[0]["count"].as<int>(), 2);
  EXPECT_EQ(myPrize["count"], Value(0));
}

TEST_F(BotTest, SaysEachLineOnceAndAnswersInPlaceOfAsking) {
  StaticConfig->config->opponent.chat = {{"Yes"}, {"Ready?", "Hello?"}, 1};
  const auto linesOfAMatch = [](bool doesPlayerWrite) {
    const Ref<BotChat> chat = BotChat::getInstance();
    chat->gotNewMatch();
    if (doesPlayerWrite) chat->shouldAnswer(1);
    std::string lines;
    for (std::int32_t turn = 2; turn < 30; ++turn) lines += chat->getChatLine(turn);
    return lines;
  };
  // The chat remembers its lines across matches, so the order of these calls matters: the third
  // finds "Yes" used up and falls back to a question, and the fourth finds nothing left.
  EXPECT_EQ(linesOfAMatch(false), "Hello?");
  EXPECT_EQ(linesOfAMatch(true), "Yes");
  EXPECT_EQ(linesOfAMatch(true), "Ready?");
  EXPECT_EQ(linesOfAMatch(false), "");
}

}  // namespace
}  // namespace bg

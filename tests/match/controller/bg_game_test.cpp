/*
 * Plays matches between the game controller and a scripted server: a test starts a match, confirms
 * the opponent's actions as the server would, winds the clock and reads the turns, transactions
 * and stored states that come back. The opponent's ordinary moves are drawn at random from the
 * legal ones of the engine's current position.
 */
#include "match/board/board_container.h"
#include "match/bot/bot_user.h"
#include "match/doubling/double_prompt.h"
#include "room/referee/turn_trial.h"
#include "tests/match/controller/controller_test.h"

namespace bg {
namespace {

using ::testing::HasSubstr;

class BGGameTest : public ControllerTest {
 protected:
  BoardState position() { return BoardState::createFromLogic(*game_->getLogic()); }
  void opponentRolls() { server_->confirm(OP, "roll", Dict{{"userId", OP}, {"blessId", -1}}); }
  void opponentPlays() {
    // Counted before the move, so the wait ends with the state stored for this turn.
    const std::size_t states = server_->stored("boardState").size();
    opponentRolls();
    server_->confirm(OP, "move", TurnTrial::randomTurn(*game_->getLogic()));
    waitFor("boardState", states + 1);
  }
};

TEST_F(BGGameTest, ChoosesWhoStartsABotMatchAndSwapsForTheNext) {
  struct Case {
    const char* matching;
    std::int32_t seed;
    std::int32_t first;
  };
  // The seed and the kind of matching choose who starts; -1 is the bot. The next match swaps the
  // two and the third swaps back: -1, ME, -1 for the first case.
  for (const Case& each : {Case{"GoodDay", 4, -1}, {"GoodDay", 5, ME}, {"Welcome", 4, ME}}) {
    SCOPED_TRACE(each.seed);
    BotUser->matchingType = each.matching;
    game_->init();
    for (const std::int32_t first : {each.first, each.first == ME ? -1 : ME, each.first}) {
      start({ME}, each.seed);
      EXPECT_EQ(server_->turns.back().userId, first);
      EXPECT_EQ(game_->getBoard()->isWhite(), first == ME);
      endMatch();
    }
  }
}

TEST_F(BGGameTest, HoldsAnEarlyMoveUntilTheDiceStopAndAnswersItInOneTransaction) {
  start({OP, ME}, 3);
  const BoardState opening = position();
  opponentRolls();
  server_->confirm(OP, "move", TurnTrial::randomTurn(*game_->getLogic()));
  clock().wind(500);
  // The move has arrived, but the dice still roll, so the engine has no step of it yet.
  EXPECT_EQ(game_->getLogic()->getCurrentMove()->size(), 0);
  const std::size_t answered = server_->transactions.size();

  waitFor("boardState", 2);
  EXPECT_NE(position(), opening);
  const List<Record>& answer = server_->transactions.at(answered).messages;
  ASSERT_EQ(answer.size(), 2);
  EXPECT_EQ(Value(answer[0]), Value(API_DoAllSetTurn{ME, -1}));
  const Value state = answer[1].as<API_DoAllStoreState>().userEntries.first().value;
  EXPECT_EQ(state["red_user_id"], Value(OP));
  EXPECT_EQ(state["whosOn"], Value("green"));
  EXPECT_EQ(state["move_number"], Value(1));
}

TEST_F(BGGameTest, TakesAnIllegalMoveBackAndClosesItsCallback) {
  start({OP, ME}, 3);
  const BoardState opening = position();
  const List<std::int32_t> legal = TurnTrial::randomTurn(*game_->getLogic());
  // The first value begins with a legal step, which must be undone when the step from 2 to 27 is
  // refused. The others are a pass although moves exist, columns off the board and a text that is
  // no list.
  const Value moves[] = {List<Value>{legal[0], legal[1], 2, 27}, List<Value>::make(),
                         List<Value>{99, -4}, "all home"};
  clock().wind(200);
  for (const Value& move : moves) {
    const std::size_t answered = server_->transactions.size();
    server_->confirm(OP, "move", move);
    clock().wind(200);
    EXPECT_THAT(expectReport(), HasSubstr("the rules do not allow"));
    EXPECT_EQ(position(), opening);
    ASSERT_EQ(server_->transactions.size(), answered + 1);
    EXPECT_TRUE(server_->transactions.back().messages.empty());
  }
}

TEST_F(BGGameTest, GivesTheCubeToTheAcceptorAndRollsForTheOfferer) {
  start({OP, ME}, 3);
  opponentPlays();
  tap("game.doubleBtn");
  clock().wind(200);
  EXPECT_TRUE(sees("Asking to double..."));
  EXPECT_EQ(server_->turns.back().userId, OP);

  server_->confirm(OP, "double", 2);
  waitFor("roll");
  EXPECT_FALSE(sees("Asking to double..."));
  // The cube lies on the upper side, that of the opponent, who accepted it.
  EXPECT_EQ(game_->getBoard()->doublingCube()->getSide(), DoublingCube::UP);
  EXPECT_EQ(game_->getBoard()->doublingCube()->getScore(), 2);
}

TEST_F(BGGameTest, AsksTwiceBeforeARejectionLosesTheMatch) {
  start({ME, OP}, 3);
  playMyTurn();
  server_->confirm(OP, "offerDouble", 2);
  clock().wind(200);
  // Cancelling the warning leads back to the offer, so it takes a second rejection to lose.
  for (const char* button : {"doublePopup.rejectBtn", "warningPopup.cancelBtn",
                             "doublePopup.rejectBtn", "warningPopup.acceptBtn"}) {
    tap(button);
  }
  clock().wind(200);
  EXPECT_EQ(Value(server_->result), Value(List<PlayerMatchOver>{{OP, 100, 100}, {ME, 0, 0}}));
}

TEST_F(BGGameTest, HintsAtDoublingOnOneTurnWithALeadInRange) {
  for (const auto& [lead, hints] : {std::pair{4, false}, {5, true}, {40, true}, {41, false}}) {
    const auto hint = make<DoublePrompt>(nullptr);
    for (int turn = 1; turn < DoublePrompt::MAX_MOVES_COUNT; ++turn) {
      EXPECT_FALSE(turn <= DoublePrompt::MIN_MOVES_COUNT && hint->isEnabled());
      hint->checkEnabling(100, 100 + lead);
    }
    // A lead of 20 is in range but comes too late: leads of 4 and 41 must stay without a hint, and
    // those of 5 and 40 keep the one they got.
    hint->checkEnabling(100, 120);
    EXPECT_EQ(hint->isEnabled(), hints) << lead;
  }
}

}  // namespace
}  // namespace bg

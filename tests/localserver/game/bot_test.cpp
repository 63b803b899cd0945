/*
 * Tests the computer opponent from the outside in: when the server offers it, which move it
 * returns for a posted board, and how well its move choice plays. The last test calls that choice
 * directly and lets the rules engine accept or reject each step. Two helpers translate between the
 * engine's columns and places counted from a player's own tray.
 */
#include "app/helpers/utils.h"
#include "localserver/game/bot/evaluation.h"
#include "rules/back_gammon_board.h"
#include "tests/localserver/backend_test.h"
#include "tests/localserver/game/board_states.h"
#include "tests/support/long_runs.h"

namespace bg::local {
namespace {

class BotTest : public BackendTest {
 protected:
  Value offer(bool force, std::int32_t location = 1) {
    return call(ann, "getOpponent", {{"location", location}, {"force", force}});
  }
  Value replyTo(const Dict& state) { return call(ann, "getOpponentMove", {{"state", state}}); }

  // Initialized after the base class has made the server that the sign-in needs.
  const Player ann = signIn("ann");
};

TEST_F(BotTest, StepsAsideForAPersonExceptInAFirstMatch) {
  call(signIn("ben"), "getXp");
  EXPECT_EQ(offer(false)["matching"], "Welcome");
  ann.account.countMatches(1, 0);
  EXPECT_EQ(offer(false)["user_id"], -1);
  EXPECT_EQ(offer(true, 101)["matching"], "WinsGoalRatioBalance");

  // Ben has made no request for over a minute and no longer counts as a person to wait for, so a
  // bot comes without force.
  clock().wind(61000);
  const Stake coins = Stake::convertStringToStake(offer(false, 6)["params"]["tokens"].as<Text>());
  EXPECT_GE(coins.getQuantity("1"), server->config->findLocation(6)->max_bet);
}

TEST_F(BotTest, AnswersFromTheSideOfThePlayerOnTurn) {
  // With 3 and 1, both pieces land on place 5: 8 - 3 and 6 - 1.
  EXPECT_THAT(replyTo(boardState(OPENING, OPENING))["move"],
              IsJson(R"([{"from": 8, "to": 5}, {"from": 6, "to": 5}])"));

  Dict state = boardState({{25, 1}, {6, 14}}, {{3, 1}, {1, 1}});
  EXPECT_EQ(replyTo(state)["move"][0]["from"], "bar");
  // The board stays the same, but places are now counted from Green's tray. Green's last two
  // pieces leave with 3 and 1, which wins.
  state.set("whosOn", "green");
  const Value reply = replyTo(state);
  EXPECT_THAT(reply["move"], IsJson(R"([{"from": 3, "to": "off"}, {"from": 1, "to": "off"}])"));
  EXPECT_GT(reply["probabilities"]["greenWin"].as<double>(), 0.95);
  EXPECT_LT(reply["probabilities"]["redWin"].as<double>(), 0.05);
}

TEST_F(BotTest, RefusesAnImpossiblePosition) {
  // Each change alone spoils a valid opening. 256 would become the correct 0 if it were cut to a
  // byte before the check.
  const std::pair<const char*, Value> changes[] = {
      {"bar_red", 1},    {"off_green", 256}, {"red_dice", 0},
      {"green_dice", 7}, {"whosOn", "blue"}, {"points", List<Value>{1, 2}}};
  for (const auto& [field, value] : changes) {
    Dict state = boardState(OPENING, OPENING);
    state.set(field, value);
    EXPECT_EQ(ask(ann, "getOpponentMove", {{"state", state}}).status, 400) << field;
  }
  EXPECT_EQ(takeViolations().size(), std::size(changes));
}

// The two colours count in opposite directions, and their columns add up to 27: place 6 is column
// 7 for Black and 20 for White.
std::int32_t columnOf(PlayerColor color, int place) {
  const int blacks = place == Pieces::OFF ? 0 : place + 1;
  return color.isWhite() ? 27 - blacks : blacks;
}

Pieces piecesOf(const BackGammonBoard& board, PlayerColor color) {
  Pieces pieces;
  for (int place = Pieces::OFF; place <= Pieces::BAR; ++place) {
    // The same column may hold the opponent's pieces, hence the check of the colour.
    const Ref<Cell>& cell = board.getCell2(columnOf(color, place));
    if (cell->size() > 0 && cell->color() == color)
      pieces.at[place] = static_cast<std::int8_t>(cell->size());
  }
  return pieces;
}

/// The engine judges each step. The bot plays White in even games.
TEST_F(BotTest, PlaysLegallyAndBeatsRandomMoves) {
  const int games = runSize(20, 1000);
  int wins = 0;
  for (int game = 0; game < games; ++game) {
    const PlayerColor bot = PlayerColor::at(game % 2);
    const auto board = make<BackGammonBoard>();
    board->load(game);
    while (board->getGameResult().isInProgress()) {
      board->newMove();
      // A turn without a legal move is final from the start and is not given to the bot.
      if (board->getCurrColor() == bot && !board->isFinalMove()) {
        const Dices& dice = board->currBgMove()->dices;
        const Play play = bestPlay({piecesOf(*board, bot), piecesOf(*board, bot.oppositeColor())},
                                   {dice.smallerDice, dice.biggerDice});
        for (const Play::Step& step : play.steps()) {
          // A step is two choices, the piece and its target, and each must be possible at the
          // moment it is made.
          for (const int place : {step.from, step.to}) {
            const Ref<Cell> cell = board->getCell2(columnOf(bot, place));
            ASSERT_TRUE(board->getPossibleCells().contains(cell)) << "game " << game;
            board->chooseCell(cell);
          }
        }
        // A play that left a usable die unplayed would fail here.
        ASSERT_TRUE(board->isFinalMove()) << "game " << game;
      }
      while (!board->isFinalMove()) {
        board->chooseCell(Utils::arrayPickRandomValue(board->getPossibleCells()));
      }
      board->finishedMove();
    }
    wins += board->getGameResult().winningColor() == bot;
  }
  // Of 20 games at most one may be lost: 20 * 95 / 100 is 19.
  EXPECT_GE(wins, games * 95 / 100);
}

}  // namespace
}  // namespace bg::local

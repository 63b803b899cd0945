/*
 * Plays whole matches by tapping buttons and giving commands to the apps, against the bot and
 * between two people, and checks that the apps and the server agree on how each match ended and
 * what it paid. playAndCheck has act take one step at a time for the app that nextToAct names,
 * until it names none. giveUp records who quit and why, and checkResult later compares that record
 * with the app's own board and with what a Witness heard from the server. Witnesses must join and
 * wallets must be read before the first step. Two more tests cover a winner who leaves at once and
 * resignations followed by a rematch.
 */
#include "framework/records/from_json.h"
#include "match/board/board_container.h"
#include "match/controller/bg_game.h"
#include "model/match/end_game_dto.h"
#include "model/player/my_wallet.h"
#include "popups/game_screen.h"
#include "room/client/room_logic.h"
#include "runtime/formats/json.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/long_runs.h"

namespace bg {
namespace {

using ::testing::AnyOf;
using ::testing::HasSubstr;
using ::testing::Not;

constexpr std::int32_t MAX_BET = 1600;

/// What happens in a match besides its moves. In all of them doubles are offered and beavered.
enum class Plot { PlayedOut, Rejection, Resignation, TimeOut, DroppedLinks };
// Indexed by the number of a Plot, so the order has to match the enum.
constexpr const char* PLOT_NAMES[] = {"PlayedOut", "Rejection", "Resignation", "TimeOut",
                                      "DroppedLinks"};

/// Keeps what the server tells one app about the end of its match.
class Witness final : public Object, public RoomGraphicsI {
 public:
  Text getName() const override { return "Witness"; }
  void passEvent(const Record& event) override {
    if (event.is<Got_match_over_info>()) {
      reason = event.as<Got_match_over_info>().finishedPlayers.first().reason;
    } else if (event.is<Got_web_message>()) {
      result = fromJson<EndGameDto>(parseJson(event.as<Got_web_message>().web_message));
    }
  }

  EnumMatchOver reason;
  std::optional<EndGameDto> result;
};

// Filters a copy of the list, since erasing from ALL_LOGGERS itself would take the other loggers
// away from the rest of the program.
Text matchLog() {
  std::vector<Logger> loggers = Logger::all->ALL_LOGGERS;
  std::erase_if(loggers, [](const Logger& logger) { return logger.name() != "GAMEPLAY"; });
  return StaticFunctions::getTracesOfLoggers(loggers, StaticFunctions::MAX_TOTAL);
}

/// The level of a match that ends before the last piece is off.
std::int32_t levelOfUnfinished(const BackGammonBoard& logic, PlayerColor loser) {
  // The level is 1 while the winner has nothing off, or once the loser has something off.
  // Otherwise the loser's getMaxBearOff decides: 18 gives 2, and 19 gives 3.
  if (logic.getOut(loser.oppositeColor())->isEmpty() || !logic.getOut(loser)->isEmpty()) return 1;
  return logic.getMaxBearOff(loser) >= 19 ? 3 : 2;
}

class WholeMatch : public MatchFlowTest,
                   public ::testing::WithParamInterface<std::tuple<Plot, int>> {
 protected:
  WholeMatch() : MatchFlowTest(seed()) {}

  static Plot plot() { return std::get<0>(GetParam()); }
  // Seeds stay distinct while Plot has at most ten values: Resignation, number 2, in run 3 gives
  // 32. The method is static because the base class takes the seed before this object's own
  // members exist.
  static std::uint64_t seed() {
    return static_cast<std::uint64_t>(10 * std::get<1>(GetParam()) + static_cast<int>(plot()));
  }

  /// Plays the plot, and checks that the players and the server agree on the outcome.
  void playAndCheck(const Players& players) {
    std::vector<Ref<Witness>> witnesses;
    std::vector<std::int32_t> wallets;
    for (TestApp& app : players) {
      witnesses.push_back(make<Witness>());
      app.run([&] { RoomLogic::SINGLETON()->addGraphics(witnesses.back()); });
      app.command("server account?level=25");  // tips the dealer, and earns no level's bonus
      wallets.push_back(coinsOf(app).wallet);
    }
    // The links turn bad after the setup above, so joining the match is not affected.
    if (plot() == Plot::DroppedLinks) {
      network().setConditions({.shortest = 1, .longest = 150, .torn = 0.2});
    }
    while (TestApp* app = nextToAct(players)) act(*app);

    std::int32_t sumOfDeltas = 0;
    for (std::size_t i = 0; i < players.size(); ++i) {
      TestApp& app = players[i];
      // checkResult dereferences the result, so it has to arrive first.
      app.until([&] { return witnesses[i]->result.has_value(); });
      checkResult(app, *witnesses[i], wallets[i]);
      sumOfDeltas += witnesses[i]->result->delta;
    }
    // Between two people, one's loss is the other's gain, as tips are kept apart from delta.
    // Against the bot there is a single delta with nothing to balance it.
    if (players.size() == 2) {
      EXPECT_EQ(sumOfDeltas, 0);
    }
  }

 private:
  bool oneIn(std::int32_t count) { return random_.below(count) == 0; }

  // The quitting plots strike on the first step past turningPoint_, so a turning point of 0 means
  // the very first step. They come before the answer to a double, so a match can end with an offer
  // still open.
  void act(TestApp& app) {
    const bool isTime = ++actions_ > turningPoint_;
    if (isTime && plot() == Plot::Resignation) {
      app.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
      return giveUp(app, EnumMatchOver::CHOSE_TO_LOSE);
    }
    if (isTime && plot() == Plot::TimeOut) return giveUp(app, EnumMatchOver::MOVE_TIMEOUT);
    // The step below is still taken after the drop, so it has to survive the lost link.
    if (plot() == Plot::DroppedLinks && oneIn(6)) {
      app.run([&] { app.world().network().drop(); });
    }

    // An accept button means that a double awaits this app's answer, which comes before any move.
    if (app.run([] { return BGGame::INSTANCE()->getAcceptDoubleButton() != nullptr; })) {
      answerDouble(app);
    } else if (app.canTap("game.doubleBtn") && oneIn(plot() == Plot::Rejection ? 3 : 12)) {
      // Rejection offers a double one time in three instead of one in twelve, which gives more
      // chances for a refusal.
      app.tap("game.doubleBtn");
    } else {
      app.command("turn");
    }
  }

  void answerDouble(TestApp& app) {
    if (plot() == Plot::Rejection && oneIn(2)) {
      // A refusal takes a second tap to confirm. It counts as NORMAL_FINISH, like a match played
      // out, so checkResult tells the two apart by whether the board has a winner.
      app.tap("doublePopup.rejectBtn");
      app.tap("warningPopup.acceptBtn");
      return giveUp(app, EnumMatchOver::NORMAL_FINISH);
    }
    const bool beavers = oneIn(2) && app.canTap("doublePopup.beaverBtn");
    app.tap(beavers ? "doublePopup.beaverBtn" : "doublePopup.doubleBtn");
  }

  // Leaves the app idle until its match is over. For TimeOut this idleness is the plot itself: the
  // turn is never played, and the match has to end within the limit.
  void giveUp(TestApp& app, EnumMatchOver reason) {
    quitter_ = &app;
    reason_ = reason;
    app.until([] { return !BGGame::INSTANCE()->isGameInProgress; }, 120'000);
  }

  /// The winner, the level and the stake are worked out from the app's own board.
  void checkResult(TestApp& app, const Witness& witness, std::int32_t walletBefore) {
    const EndGameDto& result = *witness.result;
    EXPECT_EQ(witness.reason.name(), reason_.name());
    app.run([&] {
      const Ref<BGGame> game = BGGame::INSTANCE();
      EXPECT_THAT(matchLog(), Not(AnyOf(HasSubstr("refused entry"), HasSubstr("illegal"))));
      const PlayerColor mine = game->players().myColor();
      const GameResult onBoard = game->getLogic()->getGameResult();
      // Without a quitter and without a winner on the board, the bot has rejected a double.
      const bool hasWon = onBoard.isWin() ? onBoard.winningColor() == mine : quitter_ != &app;
      // The size of white_price is the level, whatever its sign, and a rejected double counts as
      // 1. For a resignation or a timeout the pieces decide instead.
      std::int32_t level = onBoard.isWin() ? std::abs(onBoard.white_price) : 1;
      if (reason_ != EnumMatchOver::NORMAL_FINISH) {
        level = levelOfUnfinished(*game->getLogic(), hasWon ? mine.oppositeColor() : mine);
      }
      // The cube multiplies the smallest bet up to the cap: a product of 3200 still gives 1600.
      const std::int32_t stake =
          std::min(MIN_BET * game->getBoard()->doublingCube()->getScore(), MAX_BET);
      const bool isRejected = reason_ == EnumMatchOver::NORMAL_FINISH && !onBoard.isWin();
      // With a double from 2 to 4 left unanswered, the bet is still 2 * MIN_BET while the stake
      // read from the cube is 4 * MIN_BET, hence the factor of two allowed below.
      const std::int32_t bet = GameScreen::current()->currentBet();
      // The offerer's cube shows the offered value while it waits for the answer.
      EXPECT_TRUE(bet == stake || ((isRejected || quitter_) && 2 * bet == stake)) << bet;
      EXPECT_EQ(result.winType, level);
      EXPECT_EQ(result.delta > 0, hasWon);
      // For a win in a single-player match the amount is not compared, just the sign above.
      if (!game->players().isSinglePlayer || !hasWon) {
        EXPECT_EQ(std::abs(result.delta), bet * level);
      }
    });
    // The tip is taken on top of delta: a wallet of 1000 with a delta of 200 and a tip of 10 ends
    // at 1190, and 1190 - 200 + 10 is 1000 again.
    EXPECT_EQ(result.walletBalance - result.delta + result.tip, walletBefore);
    EXPECT_EQ(coinsOf(app).wallet, result.walletBalance);
    EXPECT_EQ(coinsOf(app).reserved, 0);
    // The app's own wallet may catch up later, hence a wait and not a plain comparison.
    app.until([&] { return MyWallet::instance()->currentBalance() == result.walletBalance; });
    app.see("endGamePopup.closeBtn");
  }

  // Has to stay above turningPoint_, which draws from it: members are initialized in the order of
  // their declaration.
  Random random_{seed()};
  const std::int32_t turningPoint_ = random_.below(70);
  std::int32_t actions_ = 0;
  // Stays null when the match is played out or the bot rejects a double.
  TestApp* quitter_ = nullptr;
  EnumMatchOver reason_ = EnumMatchOver::NORMAL_FINISH;
};

// Ten times the run is even, so the plot alone picks the device: Rejection and TimeOut run on the
// tablet, the other three on the phone.
TEST_P(WholeMatch, AgainstTheBot) {
  playAndCheck({playerInBotMatch({.device = seed() % 2 == 0 ? PHONE : TABLET})});
}

TEST_P(WholeMatch, BetweenPeople) {
  const auto [white, black] = playersInMatch({.device = PHONE}, {.device = TABLET});
  playAndCheck({white, black});
}

// Range leaves out its end, so a runSize of 1 gives run 1 alone, for each of the five plots.
INSTANTIATE_TEST_SUITE_P(Seeded, WholeMatch,
                         ::testing::Combine(::testing::Values(Plot::PlayedOut, Plot::Rejection,
                                                              Plot::Resignation, Plot::TimeOut,
                                                              Plot::DroppedLinks),
                                            ::testing::Range(1, 1 + runSize(1, 100))),
                         [](const auto& test) {
                           // The name leads back to the seed: TimeOut7 is plot 3 in run 7, so its
                           // seed is 73.
                           return PLOT_NAMES[static_cast<int>(std::get<0>(test.param))] +
                                  std::to_string(std::get<1>(test.param));
                         });

TEST_F(MatchFlowTest, AWinnerWhoClosesTheGameAtOnceIsPaid) {
  const auto [ann, bob] = playersInMatch();
  const auto levelOf = [](TestApp& app) {
    return app.run(
        [] { return std::abs(BGGame::INSTANCE()->getLogic()->getGameResult().white_price); });
  };
  TestApp* winner = nullptr;
  // The loop ends when the app that has just moved sees a finished game on its own board.
  while (!winner || levelOf(*winner) == 0) {
    winner = nextToAct({ann, bob});
    ASSERT_TRUE(winner);
    winner->command("turn");
  }
  // Both are read before the clock moves on: the server has yet to receive the winning move, so
  // the prize is not in the wallet, and the app is about to be killed. Nobody doubles here, so the
  // stake is MIN_BET.
  const std::int32_t id = userIdOf(*winner);
  const std::int32_t expected = coinsOf(*winner).wallet + MIN_BET * levelOf(*winner);
  clock().wind(runSize(200, 700));  // the move reaches the server
  kill(*winner);
  (winner == &ann ? bob : ann).command("wait 60000");
  (winner == &ann ? bob : ann).see("You lost");
  // The winner's app is gone, so the payment is looked up in the server's accounts.
  onServer([&](local::Backend& server) {
    EXPECT_EQ(server.accounts->get(id).coins().wallet, expected);
  });
}

TEST_F(MatchFlowTest, AResignationDuringARollOrAReplayLeavesBothReadyForARematch) {
  const auto [ann, bob] = playersInMatch();
  for (const bool isDuringReplay : {false, true}) {
    TestApp& mover = *nextToAct({ann, bob});
    if (isDuringReplay) {
      mover.command("turn");
    } else {
      mover.tap("game.rollBtn");
    }
    // Short enough for the roll or the replay to be still under way when the mover resigns.
    clock().wind(300);
    mover.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
    clock().wind(5000);  // until the end popups stand still
    // Both ask before either is waited for, or the first wait would begin before the second player
    // had asked.
    for (TestApp* app : {&ann, &bob}) app->tap("endGamePopup.rematchBtn");
    for (TestApp* app : {&ann, &bob}) waitForMatch(*app);
  }
  // Two more turns show that the last rematch can be played.
  for (int turn = 0; turn < 2; ++turn) nextToAct({ann, bob})->command("turn");
}

}  // namespace
}  // namespace bg

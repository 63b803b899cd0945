#include "match/controller/bg_game.h"
#include "popups/game_screen.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"
#include "room/referee/turn_trial.h"
#include "rules/back_gammon_board.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

class Cheating : public MatchFlowTest {
 protected:
  /// Stores an entry that no button would, and agrees to the stake that it would lead to.
  void forge(TestApp& cheat, TestApp& victim, const Text& key, const Value& value) {
    SCOPED_TRACE(key);
    const Stake raised = cheat.run([] { return Stake::createStakeFromTokens(200); });
    const Do_agree_on_stakes stakes{{{userIdOf(cheat), raised}, {userIdOf(victim), raised}}};
    const auto victimsTurn = [&] {
      return victim.run([] {
        const Ref<BGGame> game = BGGame::INSTANCE();
        return std::tuple(game->isGameInProgress, game->isMyTurn(),
                          game->getLogic()->currMoveNum());
      });
    };
    const auto before = victimsTurn();
    cheat.run([&] {
      BGGame::INSTANCE()->doStore(key, value);
      RoomLogic::SINGLETON()->doSendOffer(stakes);
    });
    clock().wind(1500);
    EXPECT_EQ(victimsTurn(), before);
    EXPECT_EQ(victim.run([] { return GameScreen::current()->currentBet(); }), 100);
    EXPECT_EQ(coinsOf(victim).reserved, 100);
  }
};

TEST_F(Cheating, NeitherRaisesTheOthersStakeNorEndsTheMatch) {
  const auto [victim, cheat] = playersInMatch();
  const Value victimsMove =
      cheat.run([] { return TurnTrial::randomTurn(*BGGame::INSTANCE()->getLogic()); });
  const std::pair<const char*, Value> outOfTurn[] = {
      {"move", victimsMove}, {"offerDouble", 2}, {"offerDouble_bot", 2},      {"double", 2},
      {"winType", 3},        {"bet", 200},       {"botLose", "matchTimeout"}, {"seed", 1}};
  for (const auto& [key, value] : outOfTurn) forge(cheat, victim, key, value);

  victim.command("turn");
  cheat.tap("game.doubleBtn");
  victim.see("doublePopup.doubleBtn");
  const std::pair<const char*, Value> ownOffer[] = {
      {"double", 2}, {"double_bot", 2}, {"beaver", 4}, {"reject", "rejectDouble"}};
  for (const auto& [key, value] : ownOffer) forge(cheat, victim, key, value);
  EXPECT_TRUE(victim.canTap("doublePopup.doubleBtn"));
}

TEST_F(Cheating, CannotAnswerWithMoreThanWasOffered) {
  const auto [cheat, victim] = playersInMatch();
  cheat.command("turn");
  victim.tap("game.doubleBtn");
  cheat.see("doublePopup.doubleBtn");
  forge(cheat, victim, "double", 16);
  forge(cheat, victim, "beaver", 64);
}

TEST_F(Cheating, WithAnIllegalMoveShowsTheErrorAndWinsNothing) {
  const auto [cheat, victim] = playersInMatch();
  const std::int32_t wallet = coinsOf(victim).wallet;
  cheat.run([] { BGGame::INSTANCE()->doStore("move", List<Value>{2, 27}); });
  for (TestApp* app : {&victim, &cheat}) app->expectReport("the rules do not allow");
  clock().wind(1000);
  victim.tap("Back");
  victim.until(isInLobby);
  EXPECT_EQ(coinsOf(victim).wallet, wallet + 100);
}

}  // namespace
}  // namespace bg

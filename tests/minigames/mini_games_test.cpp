/*
 * Plays the mini games through their buttons against a scripted service: a test opens a game,
 * taps, supplies the server's reply and winds the clock until cards or reels have settled. Wallet
 * changes are set separately from replies, since the games must follow both. Many tests give
 * replies that are late, lost, foreign or unusable and check that the player can go on. Bets are
 * also tested directly, without a view.
 */
#include "minigames/hub/mini_games.h"

#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "minigames/common/wins_in_row_message.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/setup.h"
#include "minigames/slots/slots_view.h"
#include "model/player/my_wallet.h"
#include "tests/support/buttons.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

constexpr const char* HIGH_LOW_CONFIG = R"({"show": true, "popup": 3, "minBetAbs": 50})";
constexpr const char* BLACK_JACK_CONFIG =
    R"({"minBet": 7, "maxBet": 50, "defaultBet": 0, "step": 10})";
constexpr const char* SLOTS_CONFIG = R"({"minBetAbs": 300, "lines": 5, "scatters": 2})";

/// A running hand with a bet of 60.
std::string hand(const std::string& id, const std::string& secondRank = "Five") {
  return R"({"id": ")" + id + R"(", "is_ended": false,
    "dealer": {"cards": [{"rank": "Ten", "suit": 1}], "points": 10},
    "player": {"active_hand": "right", "left_hand": {"cards": [], "result": "None"},
      "right_hand": {"bet": 60, "points": 16, "lower_points": 6, "result": "None", "cards": [
        {"rank": "Ace", "suit": 2}, {"rank": ")" +
         secondRank + R"(", "suit": 4}]}}})";
}

class MiniGamesTest : public ViewTest {
 protected:
  // The configurations must be requested before they can be answered, and answered before the game
  // opens. The last wait lets the opening finish.
  void open(const char* name, std::int32_t coins, const char* blackJack = BLACK_JACK_CONFIG) {
    loadSession({.coins = coins});
    MiniGameConfig::getInstance()->loadMinigamesConfig();
    service_->answer("HoLGetConfig", HIGH_LOW_CONFIG);
    service_->answer("bjgc", blackJack);
    service_->answer("slotsgc", SLOTS_CONFIG);
    MiniGameContainer::getInstance()->setLayer(Layers::get(Layers::STATES));
    MiniGameContainer::getInstance()->openMiniGame(name);
    clock().wind(500);
  }
  static void setCoins(std::int32_t coins) { MyWallet::instance()->setBalance(coins, coins); }

  /// The ids on a reel that has stopped on a result, from the top.
  static std::string reel(int number) {
    const Controls panel(MiniGames::getGame(MiniGames::SLOTS)->at(0).as<Container>());
    const std::string name = "wheel_" + std::to_string(number);
    std::string ids;
    for (const char* cell : {"/slot_0", "/slot_1", "/slot_2"}) {
      // The id is the last character of a picture's name, so this works for ids of one digit.
      ids += panel.get("playfield/" + name + "/" + name + cell)->at(1)->name().back();
    }
    return ids;
  }
};

TEST_F(MiniGamesTest, TheMessengerEditionOffersNoGameButOpensOneAtATime) {
  open(MiniGames::BLACK_JACK, 1000);
  EXPECT_TRUE(MiniGameConfig::getInstance()->isMinigamesLoaded());
  EXPECT_FALSE(MiniGames::isConfigsLoaded());
  // The configuration says "show" and "popup": 3, but this edition overrides both.
  EXPECT_FALSE(MiniGames::isActive(MiniGames::HIGH_LOW));
  EXPECT_EQ(MiniGames::popup(MiniGames::HIGH_LOW), -1);
  EXPECT_TRUE(canPress("bj.playBtn"));

  const auto container = MiniGameContainer::getInstance();
  container->openMiniGame(MiniGames::SLOTS);
  clock().wind(500);
  EXPECT_FALSE(canPress("bj.playBtn"));
  EXPECT_TRUE(canPress("slots.spinBtn"));
  // Opening the game that is already open closes it.
  container->openMiniGame(MiniGames::SLOTS);
  EXPECT_FALSE(container->isOpened());
}

TEST_F(MiniGamesTest, AResetDropsTheGamesAndIgnoresLateConfigurations) {
  loadSession();
  MiniGameConfig::getInstance()->loadMinigamesConfig();
  service_->answer("bjgc", BLACK_JACK_CONFIG);
  // Held weakly, so that the test itself does not keep the game alive over the reset.
  const Weak<IMiniGame> game = MiniGames::getGame(MiniGames::BLACK_JACK);
  MiniGamesSetup::reset();
  // A reply to a request from before the reset must not create the games anew.
  service_->answer("slotsgc", SLOTS_CONFIG);
  EXPECT_TRUE(game.gone());
  EXPECT_TRUE(MiniGames::getGames().empty());
}

TEST_F(MiniGamesTest, BlackjackFollowsItsOwnHandAndTheWallet) {
  open(MiniGames::BLACK_JACK, 100);
  tap("bj.playBtn");
  EXPECT_EQ(service_->last("BJStart")["bet"], 8);  // 7 % of 100 is a little above 7
  // Doubling needs the bet of the hand once more. That is the 60 in the reply, not the 8
  // requested: 50 coins are too few, 60 are just enough.
  setCoins(50);
  service_->answer("BJStart", hand("a"));
  clock().wind(2000);
  EXPECT_TRUE(sees("16/6"));
  EXPECT_FALSE(canPress("bj.doubleBtn"));
  setCoins(60);
  EXPECT_TRUE(canPress("bj.doubleBtn"));

  tap("bj.hitBtn");
  // This hand has another id than the one being played, so it is not taken as the answer and the
  // buttons stay locked. Only the longer wait below releases them.
  service_->answer("BJHit", hand("b"));
  clock().wind(2000);
  EXPECT_FALSE(canPress("bj.hitBtn"));
  clock().wind(14000);
  tap("bj.standBtn");
  // An error ends the hand and leads back to a new bet.
  service_->answer("BJStand", R"({"status": "error"})");
  EXPECT_TRUE(canPress("bj.playBtn"));

  tap("bj.playBtn");
  // No card has this rank, so the hand is given up and the player can start another.
  service_->answer("BJStart", hand("c", "Joker"));
  EXPECT_TRUE(canPress("bj.playBtn"));
}

TEST_F(MiniGamesTest, AFreeBlackjackHandIsOfferedOnceAlsoWhenItsReplyIsLost) {
  open(MiniGames::BLACK_JACK, 1000,
       R"({"minBet": 50, "maxBet": 50, "defaultBet": 0, "step": 10, "spins": 1})");
  // Minimum and maximum are both 50 %, which makes 500 of 1000 coins.
  EXPECT_TRUE(sees("Free $500 (1)"));
  tap("bj.playBtn");
  // The free hand may have been used up on the server, so it is not offered again after a lost
  // reply.
  service_->fail("BJStart");
  EXPECT_TRUE(canPress("bj.playBtn"));
  EXPECT_FALSE(sees("Free $500 (1)"));
}

TEST_F(MiniGamesTest, ReelsStopOnAMatrixThatCameBeforeTheyStarted) {
  open(MiniGames::SLOTS, 1000);
  tap("slots.autoSpinBtn");  // runs of no spins
  tap("slots.spinBtn");
  // Five lines at 300 would cost 1500. With 1000 coins three are affordable, at 900.
  EXPECT_EQ(service_->last("slotspl")["lines"], 3);
  EXPECT_EQ(service_->last("slotspl")["bet"], 300);
  service_->answer("slotspl", R"({"matrix": [1,2,3,4,5,6,7,8,1], "lines": [{"index": 10}]})");
  // A new balance must not unlock the button while the reels still turn.
  setCoins(1000);
  EXPECT_FALSE(canPress("slots.spinBtn"));
  clock().wind(3000);
  // The matrix is given row by row: 1 2 3, 4 5 6, 7 8 1. The first reel is the first column, 1 4
  // 7.
  EXPECT_THAT((std::array{reel(1), reel(2), reel(3)}), ElementsAre("147", "258", "361"));
  EXPECT_EQ(service_->count("slotspl"), 1u);
}

TEST_F(MiniGamesTest, ReelsRunOutAfterAReplyThatCannotBeShown) {
  open(MiniGames::SLOTS, 1000);
  // A reply without a matrix, one with the id 9, and one that is too short.
  for (const char* reply : {"{}", R"({"matrix": [1,2,3,4,5,6,7,8,9]})", R"({"matrix": [1]})"}) {
    tap("slots.spinBtn");
    service_->answer("slotspl", reply);
    clock().wind(3000);
    EXPECT_TRUE(canPress("slots.spinBtn")) << reply;
  }
}

TEST_F(MiniGamesTest, FreeSpinsWonWithTheLastCoinsArePlayed) {
  open(MiniGames::SLOTS, 1500);
  tap("slots.spinBtn");
  // The spin has cost all 1500 coins, five lines at 300, so the spins that follow cannot be paid
  // from the wallet.
  setCoins(0);
  service_->answer("slotspl", R"({"matrix": [8,8,8,1,2,3,4,5,6], "scattersWin": 1})");
  // Two more spins start by themselves, without a tap, with the lines and the bet of the spin that
  // won them.
  for (const std::size_t count : {2u, 3u}) {
    clock().wind(5000);
    ASSERT_EQ(service_->count("slotspl"), count);
    EXPECT_EQ(service_->last("slotspl")["lines"], 5);
    EXPECT_EQ(service_->last("slotspl")["bet"], 300);
    service_->answer("slotspl", R"({"matrix": [1,2,3,4,5,6,7,8,1]})");
  }
  clock().wind(3000);
  // With the free spins over and no coins left, the player is offered to buy some.
  EXPECT_TRUE(canPress("slots.buyBtn"));
}

TEST(SlotsBet, FollowsTheBalanceAndTheAbsoluteMinimum) {
  const struct {
    std::int32_t balance;
    std::int32_t minBetAbs;
    std::array<std::int32_t, 4> range;  // minimum, maximum, default, step
  } cases[] = {{900, 0, {1, 20, 5, 2}}, {900, 3, {3, 20, 5, 2}}, {900, 8, {8, 20, 8, 2}},
               {900, 5, {1, 20, 5, 2}}, {950, 0, {2, 21, 6, 3}}, {45, 0, {1, 1, 1, 1}}};
  for (const auto& [balance, minBetAbs, range] : cases) {
    Slots::SlotsBet bet;
    bet.updateBetsAndStep({1, 20, 5, 2, minBetAbs}, balance);
    EXPECT_EQ((std::array{bet.minBet, bet.maxBet, bet.defaultBet, bet.step}), range);
  }
}

TEST_F(MiniGamesTest, TheWinsPopupCallsBackOnceForAGuestWhoSharesAndCloses) {
  loadSession();
  Environment::shared->edition.mirvo = false;
  Globals->isGuest = true;
  int leaves = 0;
  const Callback<> onLeave{shell_, [&] { ++leaves; }};
  Layers::get(Layers::STATES)->add(make<WinsInRowMessage>(3, onLeave, WinsInRowMessage::SLOTS));
  tap("winsInRow.shareBtn");
  // Sharing leaves the popup open and does not call back, so the one call counted below comes from
  // closing.
  EXPECT_TRUE(sees("3 wins in a row"));
  tap("winsInRow.closeBtn");
  EXPECT_FALSE(sees("3 wins in a row"));
  EXPECT_EQ(leaves, 1);
}

}  // namespace
}  // namespace bg

/*
 * Checks the wallet, the counting animation and the reaction to a heavy loss. The recording
 * service plays the server: push() delivers an event and answer() replies to a request, after
 * which the wallet changes its balance and informs listeners and waiting callbacks.
 */
#include "model/player/my_wallet.h"

#include "app/edition/globals.h"
#include "model/player/drop_potential.h"
#include "model/player/tokens_animation.h"
#include "tests/model/model_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class Wallet : public ModelTest {
 protected:
  Wallet() { MyWallet::init(StaticConfig->my_user); }
  static MyWallet& wallet() { return *MyWallet::instance(); }

  int calls_ = 0;
  const Callback<> count_{service_, [this] { ++calls_; }};
};

TEST_F(Wallet, SpendsNeitherReservedCoinsNorTheStakeAgainstTheBot) {
  std::vector<std::pair<int, int>> updates;
  wallet().listen(MyWalletEvent::UPDATE, {service_, [&](const MyWalletEvent& event) {
                                            updates.emplace_back(event.currentBalance,
                                                                 event.walletBalance);
                                          }});
  service_->push(R"({"upd_coins": {"wallet": 500, "reserved": 100}})");
  // 500 - 100 leaves 400, so a stake of 600 stops at 0 instead of -200. The next stake replaces it
  // rather than adding to it: 400 - 150 = 250.
  wallet().setSinglePlayerBet(600);
  wallet().setSinglePlayerBet(150);
  EXPECT_THAT(updates, ElementsAre(std::pair(400, 500), std::pair(0, 500), std::pair(250, 500)));
  EXPECT_EQ(StaticConfig->my_user->tokensInLeague(), 250);
}

TEST_F(Wallet, AResultWithoutABalanceChangesNothing) {
  wallet().getCoins(count_);
  service_->push(R"({"upd_coins": true})");
  service_->answer("getCoins", R"({"status": "error", "code": "401"})");
  EXPECT_EQ(wallet().currentBalance(), 1000);
  EXPECT_EQ(calls_, 0);
}

TEST_F(Wallet, CallsBackOnceAtTheNextBalance) {
  wallet().getCoins(count_);
  // Asks again from inside a callback. The new request waits for the second answer, and the third
  // finds nobody left to call, hence 1, 2, 2.
  wallet().getCoins({service_, [this] { wallet().getCoins(count_); }});
  for (const int calls : {1, 2, 2}) {
    service_->answer("getCoins", R"({"wallet": 10})");
    EXPECT_EQ(calls_, calls);
  }
}

TEST_F(Wallet, TheOwnBalanceAndTheOpponentsAreNeverConfused) {
  std::vector<std::int32_t> opponents;
  service_->listen(BGLoaderEvent::COINS, {service_, [&](const BGLoaderEvent& result) {
                                            if (const auto balance = Balance::from(result, 8))
                                              opponents.push_back(balance->current());
                                          }});
  service_->getCoins(8);
  // The outer numbers belong to user 8, 90 - 10 = 80; the player's own balance comes in the nested
  // events.
  service_->answer("getCoins", R"({"wallet": 90, "reserved": 10,
                                   "events": {"upd_coins": {"wallet": 300, "reserved": 0}}})");
  EXPECT_EQ(wallet().currentBalance(), 300);
  EXPECT_THAT(opponents, ElementsAre(80));
}

TEST_F(Wallet, ACountEndsOnItsTargetUnlessItsContextStopsIt) {
  std::vector<std::int32_t> shown;
  // Completion is stored negated, so -7 in the last place shows that it followed the 51 updates.
  TokensAnimation::addAnimation(
      service_, {.to = 7,
                 .onUpdate = {service_, [&](std::int32_t value) { shown.push_back(value); }},
                 .onComplete = {service_, [&](std::int32_t value) { shown.push_back(-value); }}});
  for (int i = 0; i < 3; ++i) {
    TokensAnimation::addAnimation(shell_, {.onUpdate = {shell_, [this] { ++calls_; }}});
  }
  clock().wind(20);
  // Stops only the counts whose context is the shell; the one owned by service_ runs on to 7.
  TokensAnimation::removeAll(shell_.get());
  clock().wind(5000);
  EXPECT_EQ(calls_, 3);
  ASSERT_EQ(shown.size(), 52u);
  EXPECT_THAT((std::vector{shown[24], shown[50], shown[51]}), ElementsAre(3, 7, -7));
}

TEST_F(Wallet, AHeavyLossOpensTheStore) {
  // The limit depends on the balance before: 1000 opens the store at half, 999 only below a
  // quarter (249, not 250), and 500000 after losing just 30000. For isDrop100, 150 to 99 passes
  // 100 on the way down, while 100 to 50 does not start above it.
  const struct {
    std::int32_t had, left;
    bool opens, isDrop100;
  } cases[] = {{1000, 500, true, false}, {1000, 501, false, false},    {999, 249, true, false},
               {999, 250, false, false}, {0, 0, false, false},         {150, 99, false, true},
               {100, 50, false, false},  {500000, 470000, true, false}};
  for (const auto& [had, left, opens, isDrop100] : cases) {
    DropPotential::analyze(had, left);
    EXPECT_EQ(std::exchange(Globals->openStoreAfterDropPotential, false), opens)
        << had << " " << left;
    EXPECT_EQ(DropPotential::isDrop100(), isDrop100) << had << " " << left;
  }
}

}  // namespace
}  // namespace bg

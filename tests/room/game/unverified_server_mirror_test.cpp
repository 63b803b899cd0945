/*
 * Checks how UnverifiedServerMirror holds back a player's stores and warns of a slow opponent. The
 * fixture feeds it messages from the game and from the server, and SlowServer keeps what was let
 * through and whether the warning is up.
 */
#include "room/game/unverified_server_mirror.h"

#include "config/static_config.h"
#include "room/game/static_graphics.h"
#include "tests/support/report_test.h"

namespace bg {
namespace {

class SlowServer final : public Object, public Channel, public MessageDisplay {
 public:
  void send(const Record& message) override { sent.push_back(message); }
  std::int32_t passDisplayMessage(EnumMessage message, const Record&) override {
    EXPECT_EQ(message, EnumMessage::OpponentNetworkIsSlow);
    // The assignment yields true, so the caller gets 1 as the number of the message.
    return isWarning = true;
  }
  void closeMessage(std::int32_t) override { isWarning = false; }

  std::vector<Record> sent;
  bool isWarning = false;
};

class StoreThrottle : public ReportTest {
 protected:
  static constexpr std::int32_t ME = 7;
  static constexpr std::int32_t OPPONENT = 8;

  // Runs after throttle_ was made, so the id has to be read when messages come in.
  StoreThrottle() { StaticConfig->my_user_id = ME; }

  void store(std::int32_t count) {
    // Values count up from 0, so the eleventh store carries 10.
    for (; count > 0; --count) throttle_->calledMessage(API_DoStoreState{{{"key", stored_++}}});
  }
  void change(std::int32_t userId, const Value& key = "key") {
    throttle_->gotServerCallback(API_GotStateChanged{++msgNum_, {{key, 1, userId}}});
  }
  void verify(std::int32_t msgNum) {
    throttle_->gotServerCallback(Got_state_change_verified{msgNum});
  }

  Ref<SlowServer> server_ = make<SlowServer>();
  Ref<UnverifiedServerMirror> throttle_ = make<UnverifiedServerMirror>(server_, server_);
  std::int32_t msgNum_ = 0;
  std::int32_t stored_ = 0;
};

TEST_F(StoreThrottle, HoldsTheEleventhStoreBackUntilAnEcho) {
  store(12);
  throttle_->calledMessage(API_DoAllFoundHacker{OPPONENT});
  ASSERT_EQ(server_->sent.size(), 11U);  // what is no store passes
  change(OPPONENT);
  EXPECT_EQ(server_->sent.size(), 11U);
  // Only the player's own echo frees a place, and the held stores leave in order: the one with
  // value 10 goes, the twelfth stays.
  change(ME);
  ASSERT_EQ(server_->sent.size(), 12U);
  EXPECT_EQ(server_->sent.back().as<API_DoStoreState>().userEntries[0].value, Value(10));
  // An echo must carry the key of the store it answers.
  EXPECT_THROW(change(ME, "other key"), Error);
}

TEST_F(StoreThrottle, HoldsStoresBackWhileChangesAreUnverified) {
  for (int i = 0; i < 50; ++i) change(OPPONENT);
  store(1);
  EXPECT_TRUE(server_->sent.empty());
  // Changes 34 to 50 are still without a report, yet the store may go.
  verify(33);
  EXPECT_EQ(server_->sent.size(), 1U);
}

TEST_F(StoreThrottle, WarnsOfASlowOpponent) {
  change(OPPONENT);
  clock().wind(15000);
  EXPECT_FALSE(server_->isWarning);
  // The warning is up 18750 ms after the change.
  clock().wind(3750);
  EXPECT_TRUE(server_->isWarning);
  verify(1);
  EXPECT_FALSE(server_->isWarning);
  clock().wind(20000);
  EXPECT_FALSE(server_->isWarning);
}

TEST_F(StoreThrottle, ForgetsAMatchThatIsOver) {
  store(11);
  StaticGraphics->ongoingPlayerBets.add(make<PlayerBet>(make<User>(OPPONENT)));
  throttle_->gotServerCallback(Got_match_over_info{.msgNum = 90});
  clock().wind(18750);
  EXPECT_TRUE(server_->isWarning);  // the opponent plays on and has not verified it
  StaticGraphics->ongoingPlayerBets = List<Ref<PlayerBet>>::make();
  throttle_->gotServerCallback(Got_match_over_info{.msgNum = 91});
  EXPECT_FALSE(server_->isWarning);
  // A late report for the forgotten match releases nothing.
  verify(90);
  EXPECT_EQ(server_->sent.size(), 10U);  // the eleventh is gone
  // Passes at once although the first ten stores never got an echo, so their count was dropped
  // too.
  store(1);
  EXPECT_EQ(server_->sent.size(), 11U);
}

}  // namespace
}  // namespace bg

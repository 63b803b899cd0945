/*
 * Checks experience points and the messages that go with them. Actions add points locally and are
 * reported to the service, while a complete answer from the server replaces points, level and
 * threshold. A pushed upd_xp leads to a request for the messages.
 */
#include "model/player/my_xp.h"

#include "app/edition/globals.h"
#include "model/player/my_messages.h"
#include "tests/model/model_test.h"

namespace bg {
namespace {

class Experience : public ModelTest {
 protected:
  Experience() {
    MyXp::init(StaticConfig->my_user, {.xp = 80, .level = 2, .next_level_xp = 100});
    MyMessages::init();
  }
  static MyXp& xp() { return *MyXp::instance(); }
  static MyMessages& messages() { return *MyMessages::INSTANCE(); }
};

TEST_F(Experience, AnActionCountsOnceAndNeverRaisesTheLevel) {
  xp().xpAction(4, 15, 3);
  // The points are added once, 80 + 15, although the count is 3; the count just goes to the
  // service.
  EXPECT_EQ(xp().xp(), 95);
  EXPECT_EQ(service_->last("xpAction")["count"], Value(3));
  xp().xpAction(4, 15);
  // 95 + 15 would be 110, but the points stop at the threshold of 100.
  EXPECT_EQ(xp().xp(), 100);
  EXPECT_EQ(xp().level(), 2);
}

TEST_F(Experience, TakesOnlyWholeResultsFromTheServer) {
  xp().getXp();
  service_->answer("getXp", R"({"status": "error", "code": "401"})");
  EXPECT_EQ(xp().xp(), 80);
  EXPECT_EQ(Globals->xpLevel, 2);

  xp().getXp();
  service_->answer("getXp", R"({"xp": 0, "level": "3", "next_level_xp": 200})");
  EXPECT_EQ(xp().nextLevelXp(), 200);
  EXPECT_EQ(Globals->xpLevel, 3);
  // The answer reached Globals but not my_user; setXp() updates my_user too.
  EXPECT_EQ(StaticConfig->my_user->xp_level(), 2);
  xp().setXp(5, 300, 4);
  EXPECT_EQ(StaticConfig->my_user->xp_level(), 4);
}

TEST_F(Experience, KeepsKnownMessagesUntilTheyAreDeleted) {
  service_->push(R"({"upd_xp": true})");
  // Three of the five entries are kept; the unknown type and the bare number are skipped.
  service_->answer("getXpMessages", R"({"messages": [
      {"category": "XPMessage", "type": "LevelUp", "level": 3},
      {"category": "XPMessage", "type": "Other"}, 7,
      {"category": "XPMessage", "type": "LevelUp", "level": 4},
      {"category": "BonusMessage", "type": "InviteFriend", "matchString": "m"}]})");
  const auto all = messages().getMessages();
  ASSERT_EQ(all.size(), 3u);
  messages().deleteMessage(all[0]);
  // The second round finds the message already deleted and sends no request.
  for (int i = 0; i < 2; ++i) messages().deleteBonusMessage(all[2].as<BonusMessageInviteFriend>());
  ASSERT_EQ(messages().getMessages().size(), 1u);
  EXPECT_EQ(messages().getMessages()[0].as<XPMessageLevelUp>()->level, 4);
  EXPECT_EQ(service_->count("deleteBonusMessage"), 1u);
  EXPECT_EQ(service_->last("deleteBonusMessage")["id"], Value("BonusMessage_InviteFriend"));
}

}  // namespace
}  // namespace bg

/*
 * The global StaticConfig is asked about the user, the rooms and the messages of the loaded
 * document. The tests set the current screen through a small Screens implementation and check
 * which answers change with the screen, with a lost match or with another load.
 */
#include "config/static_config.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "tests/support/config_test.h"

namespace bg {
namespace {

class StaticConfigTest : public ConfigTest {};

/// Shows one screen by its name alone.
class OneScreen final : public Object, public Screens {
 public:
  Screen screen;

 protected:
  void show(const Screen& next, bool) override { screen = next; }
  const Screen* current() const override { return &screen; }
  Ref<StateBase> view() const override { return nullptr; }
};

TEST_F(StaticConfigTest, KnowsTheFirstMatch) {
  load(R"({"extra_args": {"user_id": 5}, "user_info": {"params": {"is_new": true}}})");
  // Matches the user_id of the document, so that its user counts as the player.
  Globals->userId = 5;
  const auto screens = make<OneScreen>();
  Screens::setInstance(screens);
  EXPECT_TRUE(StaticConfig->isNewUserFirstMatch());
  // A match against others is not the first match, even for a new user. A single match is, until
  // one loss has been added.
  screens->screen = {Screens::MULTI, Screens::GAME};
  EXPECT_FALSE(StaticConfig->isUserFirstMatch());
  screens->screen = {Screens::SINGLE, Screens::GAME};
  EXPECT_TRUE(StaticConfig->isUserFirstMatch());
  StaticConfig->my_user->addLose();
  EXPECT_FALSE(StaticConfig->isUserFirstMatch());
}

TEST_F(StaticConfigTest, SurvivesAResetWithTheSameUser) {
  load(R"({"extra_args": {"user_id": 5}, "user_info": {"params": {"name": "Ann"}}})");
  const Ref<User> user = StaticConfig->my_user;
  load(R"({"extra_args": {"user_id": 5}, "user_info": {"params": {"name": "Anna"}}})");
  // A second load with the same id updates the existing user object, so references held elsewhere
  // see the new name.
  EXPECT_EQ(StaticConfig->my_user, user);
  EXPECT_EQ(user->name(), "Anna");
  EXPECT_TRUE(user->isMe());
}

TEST_F(StaticConfigTest, FindsARoomBesideAbsentOnes) {
  const auto room = make<XML_room>();
  room->room_id = 7;
  // The list may contain null entries, which the search must skip.
  EXPECT_EQ(ConfigHolder::getRoomXML(7, {nullptr, room}), room);
}

TEST_F(StaticConfigTest, FindsTheMessageForAnAnswer) {
  EXPECT_EQ(StaticConfig->getMessageDescription(EnumOperationAnswer::FloodControl),
            EnumMessage::FloodControl);
  // An answer without a message of its own gives null, and so does a null answer.
  EXPECT_TRUE(StaticConfig->getMessageDescription(EnumOperationAnswer::Room_IsFull).isNull());
  EXPECT_TRUE(StaticConfig->getMessageDescription(nullptr).isNull());
}

}  // namespace
}  // namespace bg

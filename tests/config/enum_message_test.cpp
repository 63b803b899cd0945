/*
 * Messages to the player come in two kinds: fixed texts, which are translated, and messages that
 * describe a record through a formatter. The tests check both kinds, which messages may be closed,
 * and how TrackDisplayMessage keeps a message from being shown twice.
 */
#include "config/messages/enum_message.h"

#include "config/messages/track_display_message.h"
#include "framework/t.h"
#include "protocol/records.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class EnumMessageTest : public WorldTest {};

TEST_F(EnumMessageTest, IsATextOrDescribesARecord) {
  const EnumMessage closed = EnumMessage::RoomClosed;
  EXPECT_EQ(closed.getText(), "The room was closed.");
  T::initI18n(Dict{{"The room was closed.", "Der Raum wurde geschlossen."}}, {});
  // The English text is the key of the translation, and it is looked up at each call, so a message
  // made earlier changes its language too.
  EXPECT_EQ(closed.getText(), "Der Raum wurde geschlossen.");
  // A fixed text refuses a record, just as a message about a record refuses to be read without
  // one.
  EXPECT_THROW(closed.getText(PauseInfo()), Error);

  const EnumMessage paused = EnumMessage::GotPaused_message;
  EXPECT_THROW(paused.getText(), Error);
  EnumMessage::setFormatter([](const Record& record) { return Text(record.type().name); });
  EXPECT_EQ(paused.getText(PauseInfo()), "PauseInfo");
}

TEST_F(EnumMessageTest, CanBeClosedUnlessThePlayerMustWait) {
  EXPECT_TRUE(EnumMessage(EnumMessage::NetworkIsSlow).canBeClosed());
  for (const EnumMessage message : {EnumMessage::ConnectionLost, EnumMessage::WrongMD5,
                                    EnumMessage::OldBoard_TurnBased_notMyTurn}) {
    EXPECT_FALSE(message.canBeClosed()) << message.name();
  }
}

class Display final : public Object, public MessageDisplay {
 public:
  // The id that the next message gets; -1 refuses it.
  std::int32_t nextId = -1;
  std::vector<std::int32_t> closed;
  std::int32_t passDisplayMessage(EnumMessage, const Record&) override { return nextId; }
  void closeMessage(std::int32_t messageId) override { closed.push_back(messageId); }
};

TEST_F(EnumMessageTest, ShowsOnceWhileItIsTracked) {
  const auto display = make<Display>();
  TrackDisplayMessage slow(EnumMessage::NetworkIsSlow, display);
  slow.show();
  EXPECT_FALSE(slow.isShowing()) << "it was refused";
  // The first pass shows the message under id 4. In the second it is still showing, so 5 is never
  // handed out. Only the first close() reaches the display, with id 4.
  for (const std::int32_t id : {4, 5}) {
    display->nextId = id;
    slow.show();
  }
  slow.close();
  slow.close();
  EXPECT_EQ(display->closed, std::vector<std::int32_t>{4});
}

}  // namespace
}  // namespace bg

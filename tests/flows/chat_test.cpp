/*
 * Lets two signed-in players meet in a match and checks what each sees of the other: chat lines,
 * emoticons and taunts, and then the cards with results and coins. Lines are sent both through the
 * controls and straight through RoomLogic, which bypasses the input field.
 */
#include "app/screens/screens.h"
#include "config/document/xml_records.h"
#include "room/client/room_logic.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

using ::testing::HasSubstr;

/// Guests cannot chat, so the players sign in with the messenger.
class ChatFlow : public MatchFlowTest {
 protected:
  static void meet(TestApp& one, TestApp& other) {
    // Both must seek before either waits, since a match needs the two of them.
    for (TestApp* app : {&one, &other}) seekMatch(*app);
    for (TestApp* app : {&one, &other}) waitForMatch(*app);
  }
};

TEST_F(ChatFlow, TwoPlayersExchangeLinesEmoticonsAndTaunts) {
  TestApp& ann = memberInLobby({.device = TABLET}, "name=Ann&wins=3");
  TestApp& bob = memberInLobby({.device = TABLET}, "name=Bob&wins=3");
  meet(ann, bob);

  ann.tap("input_field");
  ann.command("type <b>Hi, IDIOT <3 ");
  ann.tap("Chat.emoticonsBtn");
  ann.tap("btn_8");
  ann.command("key Enter");
  // The markup arrives as plain text, the insult is masked and the emoticon's button adds its
  // characters.
  bob.see("<b>Hi, *** <3 ;-)");
  bob.see("counter");

  bob.tap("Chat.tauntsBtn");
  bob.tap("Nice roll!");
  EXPECT_FALSE(bob.sees("taunts_panel"));
  for (TestApp* app : {&ann, &bob}) {
    app->tap("chatOutput.showBtn");
    app->see("Bob   \u2068Nice roll!\u2069");
    EXPECT_THAT(app->command("tree"), HasSubstr("Ann   \u2068<b>Hi, *** <3"));
    EXPECT_TRUE(app->sees("Emoticon8FLA"));
  }

  // A changed client can send kinds of lines that nobody knows, and more than the input line takes.
  ann.run([] {
    for (const List<Value>& odd : {List<Value>{7, "odd"}, List<Value>{0, Do_clear_agreement{}}}) {
      RoomLogic::SINGLETON()->chatChannel()->send(Do_chat{.chat_line = odd});
    }
    RoomLogic::SINGLETON()->doSendChat(std::string(5000, 'x'));
    RoomLogic::SINGLETON()->doSendSerializable(XML_taunt{.title = std::string(5000, 'y')});
  });
  // Of 5,000 characters 250 arrive. These lines were sent after the odd ones, so once they are
  // seen the odd ones are not merely late.
  for (const char letter : {'x', 'y'}) {
    bob.see("Ann   \u2068" + std::string(250, letter) + "\u2069");
  }
  EXPECT_FALSE(bob.sees("odd"));

  bob.tap("gameView.disableChatBtn");
  bob.see("Chat disabled");
  ann.tap("Chat.tauntsBtn");
  ann.tap("Good luck!");
  ann.see("Ann   \u2068Good luck!\u2069");
  // This gives the line time to reach Bob, without which its absence would prove nothing.
  ann.command("wait 1000");
  EXPECT_FALSE(bob.sees("Ann   \u2068Good luck!\u2069"));
}

TEST_F(ChatFlow, PlayerCardsShowEachPlayerOnAPhoneAndATablet) {
  TestApp& ann = memberInLobby({.device = PHONE}, "name=Ann&wins=12&losses=7&coins=1234567");
  TestApp& bob = memberInLobby({.device = TABLET}, "name=Bob&wins=3&losses=2&coins=900");
  meet(ann, bob);

  for (TestApp* app : {&ann, &bob}) app->tap("op_avatar");
  // The stake of 100 is already taken off: 900 becomes 800, and 1,234,567 becomes 1,234,467.
  for (const char* text : {"3 - 2", "$800"}) ann.see(text);
  for (const char* text : {"12 - 7", "$1,234,467"}) bob.see(text);

  for (TestApp* app : {&ann, &bob}) app->tap("my_avatar");
  EXPECT_TRUE(ann.sees("12 - 7"));
  EXPECT_FALSE(ann.sees("3 - 2")) << "a phone shows one card at a time";
  EXPECT_TRUE(bob.sees("12 - 7") && bob.sees("3 - 2"));
}

}  // namespace
}  // namespace bg

/*
 * Tests the chat on a tablet: its history and line counter, the layout of one line, the input with
 * emoticons and taunts, and the bubble. Most tests put a chat at the lower left of the visible
 * port, feed it lines through out or type and press keys, and look for texts on the screen.
 * Analytics stand for a sent message: when none are taken, nothing went out.
 */
#include "match/chat/chat.h"

#include "app/display/display_port.h"
#include "app/display/layers.h"
#include "app/edition/globals.h"
#include "match/chat/chat_bubble.h"
#include "match/chat/chat_line_imp.h"
#include "match/chat/emoticons_map.h"
#include "runtime/input/input.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr std::int32_t ME = 1001;
constexpr std::int32_t OPPONENT = 2002;

class ChatTest : public ViewTest {
 protected:
  ChatTest() : ViewTest(TABLET) {
    loadSession();
    EmoticonsMap::init();
  }

  static Ref<Chat> showChat() {
    const auto chat = make<Chat>();
    const Rect port = DisplayPort::instance()->portBox();
    chat->moveTo(port.x, port.bottom());
    Layers::get(Layers::STATES)->add(chat);
    return chat;
  }
  static void pressEnter() { Input::current().keyUp({.code = KeyEvent::ENTER}); }
};

TEST_F(ChatTest, CountsTheOpponentsLinesWhileTheHistoryIsClosed) {
  const auto chat = showChat();
  chat->out(ME, "Ann", "Hello");
  EXPECT_FALSE(sees("counter"));
  for (int i = 0; i < 11; ++i) chat->out(OPPONENT, "Bob", "Hi");
  EXPECT_TRUE(sees("counter/11"));
  for (int i = 0; i < 109; ++i) chat->out(OPPONENT, "Bob", "Hi");
  // 11 and 109 make 120, but the counter stops at 99.
  EXPECT_TRUE(sees("counter/99"));

  tap("chatOutput.showBtn");
  chat->out(OPPONENT, "Bob", "Bye\n");
  EXPECT_FALSE(sees("counter"));
  EXPECT_TRUE(sees("Bob   \u2068Bye\u2069"));
}

TEST_F(ChatTest, TheHistoryKeepsTheLatestLines) {
  const auto chat = showChat();
  tap("chatOutput.showBtn");
  for (int i = 1; i <= 1000; ++i) chat->out(OPPONENT, "Bob", std::to_string(i));
  const auto shows = [this](const char* line) {
    return sees("Bob   \u2068" + std::string(line) + "\u2069");
  };
  EXPECT_TRUE(shows("1000"));
  EXPECT_TRUE(shows("850"));
  EXPECT_FALSE(shows("700"));
}

TEST_F(ChatTest, ALineKeepsItsDirectionBesideAHebrewName) {
  const auto line = make<ChatLineImp>("נועה", "Nice roll!", 600);
  const auto field = line->at(0).as<Container>()->at(0).as<TextField>();
  const auto xOf = [&](char letter) {
    return field->characterBounds(field->text().find(letter)).x;
  };
  // The isolating marks around the text keep the Hebrew name from setting its direction; else the
  // exclamation mark would stand left of the N.
  EXPECT_LT(xOf('N'), xOf('!'));
}

TEST_F(ChatTest, ShowsMarkupLiterallyAndPicturesForEmoticons) {
  const auto line = make<ChatLineImp>("<b>Bob", "<3 <a href='event:x'>:-):-)ü:-( :-p\n", 600);
  const auto content = line->at(0).as<Container>();
  // Each emoticon leaves this gap in the text, and its picture is a further child after the text
  // field. An unknown one such as :-p stays as typed.
  const std::string gap = "    M    ";
  EXPECT_EQ(content->at(0).as<TextField>()->text(),
            "<b>Bob   \u2068<3 <a href='event:x'>" + gap + gap + "ü" + gap + " :-p\u2069");
  std::vector<Text> pictures;
  for (std::size_t i = 1; i < content->size(); ++i) {
    pictures.push_back(content->at(i)->name());
    EXPECT_GT(content->at(i)->x(), content->at(i - 1)->x() + 30);
  }
  EXPECT_THAT(pictures, ElementsAre("Emoticon1FLA", "Emoticon1FLA", "Emoticon10FLA"));
}

TEST_F(ChatTest, AnEmoticonTappedBeforeTheFirstFocusReplacesTheHint) {
  showChat();
  pressEnter();
  EXPECT_THAT(takeAnalytics(), IsEmpty()) << "the hint is not sent";
  tap("Chat.emoticonsBtn");
  // The emoticon also puts the focus into the field, so the typed text follows it without a tap
  // there.
  tap("btn_8");
  Input::current().type("hi");
  tap("btn_10");
  EXPECT_TRUE(sees(";-)hi:-("));
}

TEST_F(ChatTest, APastedLineBreakBecomesABlank) {
  showChat();
  tap("input_field");
  Input::current().type("one\ntwo");
  EXPECT_TRUE(sees("one two"));
}

TEST_F(ChatTest, NothingCanBeSentWhileItIsOffOrBlocked) {
  const auto chat = showChat();
  const auto isSilent = [&] {
    Input::current().type("x");
    pressEnter();
    return takeAnalytics().empty() && !sees("taunts_panel") && !chat->isEnabled();
  };
  tap("input_field");
  // The panel is open when the chat is disabled, so isSilent also proves that this closes it.
  tap("Chat.tauntsBtn");
  chat->disableInput("Chat disabled");
  EXPECT_TRUE(isSilent());
  EXPECT_TRUE(sees("Chat disabled"));
  chat->enableInput();
  EXPECT_FALSE(sees("Chat disabled"));
  tap("Chat.tauntsBtn");
  EXPECT_TRUE(sees("Good luck!"));

  // A block outlasts enableInput, and its notice replaces the one given to disableInput.
  chat->blockChat();
  chat->disableInput("Chat disabled");
  chat->enableInput();
  EXPECT_TRUE(isSilent());
  EXPECT_TRUE(sees("You are blocked"));
}

TEST_F(ChatTest, OffersAGuestTheLogin) {
  Globals->isGuest = true;
  const auto chat = showChat();
  chat->enableInput();
  EXPECT_FALSE(chat->isEnabled());
  tap("Login with Mirvo for chat");
  pressEnter();
  EXPECT_THAT(shell_->calls, ElementsAre("openLoginPopup"));
  EXPECT_THAT(takeAnalytics(), IsEmpty());
}

TEST_F(ChatTest, ANewLineRestartsTheBubble) {
  const auto bubble = make<ChatBubble>();
  bubble->show("One");
  clock().wind(3000);
  bubble->show("Two");
  // The second line begins to fade in anew. It is still opaque 4.9 seconds later, when the first
  // would be long gone, and hidden after 6.1.
  EXPECT_EQ(bubble->alpha(), 0);
  clock().wind(4900);
  EXPECT_EQ(bubble->alpha(), 1);
  clock().wind(1200);
  EXPECT_FALSE(bubble->visible());
}

}  // namespace
}  // namespace bg

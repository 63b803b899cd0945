/*
 * Runs chat lines through the banned-word filter, whose pattern comes from the settings given to
 * T::initI18n, and checks the texts that come out.
 */
#include "room/texts/chat_line.h"

#include "framework/t.h"
#include "tests/room/room_test.h"

namespace bg {
namespace {

class ChatLineTest : public RoomTest {
 protected:
  static Text said(const Text& text) {
    return ChatLine::createChat(User::staticGet(6), false, text, {}, false, 1).line.as<Text>();
  }
};

TEST_F(ChatLineTest, LacksBannedWords) {
  EXPECT_EQ(said("Bad luck"), "Bad luck");
  T::initI18n({}, {{"banned_words_base64_regexp", "YmFk"}});
  EXPECT_EQ(said("Bad luck, bad dice"), "*** luck, *** dice");
  // Titles of taunts are not filtered, though the same pattern is in force.
  const XML_taunt taunt{"bad", "bad.mp3"};
  EXPECT_EQ(ChatLine::createChat(User::staticGet(6), true, taunt, {}, false, 1).getTaunt().title,
            "bad");
}

TEST_F(ChatLineTest, StaysWholeWhenThePatternIsBroken) {
  // The parenthesis is not closed, so the pattern is invalid and the line passes unfiltered.
  T::initI18n({}, {{"banned_words_regexp", "(bad"}});
  EXPECT_EQ(said("(bad"), "(bad");
}

TEST_F(ChatLineTest, HidesALineThatCannotBeFiltered) {
  // The nested repetition can split the 60 letters in a huge number of ways, and the final b makes
  // them all fail; the line is then hidden whole.
  T::initI18n({}, {{"banned_words_regexp", "(a+)+$"}});
  EXPECT_EQ(said(std::string(60, 'a') + "b"), "***");
}

}  // namespace
}  // namespace bg

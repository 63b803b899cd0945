/*
 * Checks how a text field measures and wraps its text, finds characters and links, and takes what
 * the player writes. Many checks compare two measurements of a field, so they do not depend on
 * exact font metrics. Keys and taps go straight to the field in some tests, and through the
 * stage's focus and the world's input in others.
 */
#include "runtime/device/device.h"
#include "runtime/display/display_event.h"
#include "runtime/display/key_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/styled_text.h"
#include "runtime/display/text/text_event.h"
#include "runtime/display/text/text_field.h"
#include "runtime/input/input.h"
#include "tests/support/world_test.h"

#include <cmath>

namespace bg {
namespace {

class TextFieldTest : public WorldTest {
 protected:
  static Ref<TextField> field(const Text& text, double size = 20) {
    return make<TextField>(text, TextFormat{.size = size});
  }
  static void press(const Ref<TextField>& field, std::int32_t code) {
    field->dispatch(KeyEvent(KeyEvent::DOWN, {.code = code}));
  }
};

TEST_F(TextFieldTest, OverflowsUntilItsLettersAreSmallEnough) {
  const auto text = field("A rather long name");
  EXPECT_FALSE(text->overflows());
  const double full = text->width();
  text->setWidth(full / 2);
  EXPECT_TRUE(text->overflows());
  // The line's width shrinks about with the letter size, and 9 is less than half of 20, so the
  // line fits into half its former width.
  text->setFormat({.size = 9});
  EXPECT_FALSE(text->overflows());
  text->setFormat({.size = 20});
  text->setWordWrap(true);
  EXPECT_FALSE(text->overflows());
  EXPECT_GT(text->lineCount(), 1U);
  EXPECT_LE(text->textWidth(), full / 2);
  EXPECT_EQ(text->height(), text->textHeight());
}

TEST_F(TextFieldTest, TellsWhenALineEndsWithinAWord) {
  struct Case {
    Text text;
    bool breaksWord;
  };
  // A lone long word has to be cut, and so does the one after "Los:", since the break at the space
  // leaves it too wide. Japanese and Thai may break without spaces, and a line break in the text
  // itself cuts no word.
  const Case cases[] = {
      {"Verdoppeln", true},    {"Los: verdoppeln", true},   {"Удвоить", true},
      {"להכפיל עכשיו", false}, {"double or double", false}, {"Spinne : 10", false},
      {"one\ntwo\r\n", false}, {"ダブルにする", false},     {"เริ่มเกมใหม่เลย", false},
  };
  for (const auto& [words, breaksWord] : cases) {
    const auto text = field(words);
    text->setWidth(76);
    EXPECT_FALSE(text->breaksWord()) << words;
    text->setWordWrap(true);
    EXPECT_EQ(text->breaksWord(), breaksWord) << words;
    EXPECT_GT(text->lineCount(), 1U) << words;
  }
}

TEST_F(TextFieldTest, KeepsTheEdgeOrMiddleThatItGrowsFrom) {
  const auto text = field("1");
  text->setX(100);
  text->setAutoSize(TextField::AutoSize::Center);
  // Taken after the mode is set, because this middle has to stay while the text grows from one
  // character to nine.
  const double middle = text->bounds().centre().x;
  text->setText("1,000,000");
  EXPECT_NEAR(text->bounds().centre().x, middle, 1e-9);
  text->setAutoSize(TextField::AutoSize::Right);
  const double right = text->bounds().right();
  text->setText("7");
  EXPECT_NEAR(text->bounds().right(), right, 1e-9);
}

TEST_F(TextFieldTest, FindsCharactersInEveryScript) {
  const auto text = field("ab שלום");
  const Rect a = text->characterBounds(0);
  const Rect b = text->characterBounds(1);
  EXPECT_NEAR(a.right(), b.x, 0.01);
  // Places follow the order of reading: 3 is the first Hebrew letter and 5 the third, so the later
  // one lies further left.
  EXPECT_GT(text->characterBounds(3).x, text->characterBounds(5).x);  // read from the right
  EXPECT_EQ(text->characterAt(text->characterBounds(5).centre()), 5U);
  EXPECT_FALSE(text->characterAt({-5, 5}));
}

TEST_F(TextFieldTest, TakesLettersThatTheGameLacksFromTheDevice) {
  const double box = field("\u0378")->width();  // no font has this one
  for (const char* letter : {"Γ", "ị", "გ", "Ա", "र", "ส", "王", "さ", "김"}) {
    EXPECT_GT(std::abs(field(letter)->width() - box), 0.01) << letter;
  }
  const double letter = field("Γ")->width();
  for (const std::string shown : {"a", "ש", "ễ", "♥", "😀"}) {
    // The pair less its first letter must leave the width that the second has alone.
    EXPECT_NEAR(field("Γ" + shown)->width() - letter, field(shown)->width(), 0.01) << shown;
  }
}

TEST_F(TextFieldTest, TellsWhichLinkWasTapped) {
  const auto text = field("");
  text->setStyledText("Tom &amp; Eve<br/><b>sent</b> <a href='event:gift'>a gift</a>");
  EXPECT_EQ(text->text(), "Tom & Eve\nsent a gift");
  std::string heard;
  text->listen(TextEvent::LINK, {text, [&](const TextEvent& event) { heard += event.link; }});
  world().stage().add(text);
  text->moveTo(50, 50);
  // The bounds are in the field's own coordinates, but the event takes a stage point. With the
  // field at 50,50, the tap would miss its letter without the conversion.
  const auto tap = [&](std::size_t place) {
    const Point middle = text->characterBounds(place).centre();
    text->dispatch(PointerEvent(PointerEvent::CLICK, text->localToGlobal(middle)));
  };
  tap(text->text().find("sent"));
  EXPECT_EQ(heard, "");
  tap(text->text().find("gift"));
  EXPECT_EQ(heard, "gift");
}

TEST_F(TextFieldTest, TakesWhatThePlayerWrites) {
  Stage& stage = world().stage();
  const auto text = field("né");
  stage.add(text);
  text->setMaxLength(4);
  stage.setFocus(text);
  EXPECT_FALSE(stage.focus());
  text->setEditable(true);
  int changes = 0;
  text->listen(TextEvent::CHANGE, {text, [&] { ++changes; }});
  stage.setFocus(text);
  text->type("e");
  press(text, KeyEvent::LEFT);
  press(text, KeyEvent::BACKSPACE);
  EXPECT_EQ(text->text(), "ne");
  text->type("😀");
  EXPECT_EQ(text->text(), "n😀e");
  // The limit of 4 counts UTF-16 units: n is 1, the emoji 2 and e 1, which leaves no room for x.
  text->type("x");
  EXPECT_EQ(text->text(), "n😀e");
  press(text, KeyEvent::HOME);
  press(text, KeyEvent::DELETE);
  press(text, KeyEvent::DELETE);
  EXPECT_EQ(text->text(), "e");
  // These are the e, the backspace, the emoji and two deletes, the second of which removes the
  // whole emoji. Moving the caret and the refused x change nothing.
  EXPECT_EQ(changes, 5);
  text->setMultiline(false);
  // The caret is still before the e. Line breaks at either end are dropped and the inner one
  // becomes a space, so the result just fits the limit of 4.
  text->type("\nf\ng\n");
  EXPECT_EQ(text->text(), "f ge");
  text->detach();
  EXPECT_FALSE(stage.focus());
}

TEST_F(TextFieldTest, TakesTapsAroundItsLineWhileItIsEditable) {
  const auto text = field("name");
  text->moveTo(50, 50);
  // Counts in text heights from the field's top: -0.5 is half a line above it and 1.5 half a line
  // below its single line. The margin of an editable field thus ends between 0.5 and 0.7 of a
  // line.
  const auto isHit = [&](double lines) {
    return text->hits({60, 50 + lines * text->textHeight()});
  };
  EXPECT_FALSE(isHit(-0.5));
  text->setEditable(true);
  EXPECT_TRUE(isHit(-0.5) && isHit(1.5));
  EXPECT_FALSE(isHit(-0.7) || isHit(1.7));
}

TEST_F(TextFieldTest, LetsThePlayerMarkCopyAndReplace) {
  Stage& stage = world().stage();
  Input& input = Input::current();
  const auto report = field("Report 4711 was sent");
  report->setSelectable(true);
  stage.add(report);
  // Character 8 is the second digit, so a tap within a number marks and copies the whole of it.
  // The field stands at the stage's origin, so its bounds serve as stage points.
  const Point number = report->characterBounds(8).centre();
  input.press(number);
  input.release(number);
  EXPECT_EQ(world().device().clipboard(), "4711");
  input.press(report->characterBounds(0).centre() - Point{3, 0});
  input.move(number + Point{400, 0});
  input.release(number + Point{400, 0});
  EXPECT_EQ(world().device().clipboard(), "Report 4711 was sent");
  input.type("no");
  EXPECT_EQ(report->text(), "Report 4711 was sent");

  const auto entry = field("old");
  entry->setEditable(true);
  entry->setMaxLength(6);
  stage.add(entry);
  stage.setFocus(entry);
  input.keyDown({.code = 'A', .control = true});
  // The paste replaces the marked "old" with the copied sentence, cut to the limit of six.
  input.keyDown({.code = 'V', .control = true});
  EXPECT_EQ(entry->text(), "Report");
  input.keyDown({.code = KeyEvent::LEFT, .shift = true});
  input.keyDown({.code = KeyEvent::BACKSPACE});
  EXPECT_EQ(entry->text(), "Repor");
}

}  // namespace
}  // namespace bg

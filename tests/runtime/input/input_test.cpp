/*
 * Checks how raw pointer and key input becomes events on display objects. The tests place boxes or
 * a text field on the stage, feed presses, moves, releases and keys to the input, and compare the
 * events heard, kept as one string in the order they came. Several cover taps that must be ignored
 * because the display changed under the player's finger, and wind the clock by hand to set the
 * time between taps.
 */
#include "runtime/input/input.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_event.h"
#include "runtime/display/text/text_field.h"
#include "runtime/input/keyboard.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class InputTest : public WorldTest {
 protected:
  Ref<Container> box(const Ref<Container>& parent, const char* name, const Rect& place) {
    const auto made = make<Container>();
    made->setName(name);
    made->moveTo(place.x, place.y);
    made->drawing()->fill(0xFF0000).rect({0, 0, place.width, place.height});
    parent->add(made);
    return made;
  }

  /// Records which of an object's listeners get which events.
  void hear(const Ref<DisplayObject>& object, const std::vector<const char*>& types) {
    for (const char* type : types) {
      // Takes the name as it is now, so setName() has to come before hear().
      object->listen(type, {object, [this, name = object->name()](const Event& event) {
                              heard_ += name + " " + event.type() + ", ";
                            }});
    }
  }

  std::string heard() { return std::exchange(heard_, {}); }

  Stage& stage() { return world().stage(); }
  Input& input() { return Input::current(); }

  const std::vector<const char*> all_{PointerEvent::DOWN, PointerEvent::UP,  PointerEvent::MOVE,
                                      PointerEvent::OVER, PointerEvent::OUT, PointerEvent::CLICK};

 private:
  std::string heard_;
};

TEST_F(InputTest, BubblesPointerEventsFromTheTarget) {
  const auto table = box(&stage(), "table", {100, 100, 400, 200});
  const auto piece = box(table, "piece", {10, 10, 50, 50});
  hear(piece, all_);
  hear(table, {PointerEvent::CLICK});
  input().move({10, 10});
  input().move({120, 120});
  input().move({130, 130});
  EXPECT_EQ(heard(), "piece over, piece move, piece move, ");
  EXPECT_FALSE(input().onButton());
  table->setHandCursor(true);
  EXPECT_TRUE(input().onButton());
  input().press({130, 130});
  input().release({131, 130});
  // The table listens to clicks alone, so the bubbling shows up once, after the piece.
  EXPECT_EQ(heard(), "piece down, piece up, piece click, table click, ");
  input().press({130, 130});
  input().release({300, 130});
  EXPECT_EQ(heard(), "piece down, piece out, ") << "released elsewhere, it is no click";
  input().press({130, 130});
  input().leave();
  EXPECT_EQ(heard(), "piece over, piece down, piece out, ");
}

TEST_F(InputTest, GoesOnAfterAnErrorInAListener) {
  const auto button = box(&stage(), "button", {0, 0, 100, 100});
  // The failing listener must not stop the click that follows; its error is kept apart and fetched
  // with expectError().
  button->listen(PointerEvent::UP, {button, [] { throw Error("bad up"); }});
  hear(button, {PointerEvent::CLICK});
  input().press({5, 5});
  input().release({5, 5});
  EXPECT_EQ(heard(), "button click, ");
  EXPECT_EQ(expectError(), "bad up");
}

TEST_F(InputTest, TellsAllParentsAlsoWhenTheButtonClosesItsPopup) {
  const auto popup = box(&stage(), "popup", {0, 0, 200, 200});
  const auto button = box(popup, "button", {0, 0, 100, 100});
  // The popup is off the stage before the click reaches it, so the parents told must be those from
  // before it left.
  button->listen(PointerEvent::CLICK, {button, [&] { popup->detach(); }});
  stage().setName("stage");
  hear(popup, {PointerEvent::CLICK});
  hear(&stage(), {PointerEvent::CLICK});
  input().press({5, 5});
  input().release({5, 5});
  EXPECT_EQ(heard(), "popup click, stage click, ");
}

TEST_F(InputTest, IgnoresASecondTapOnWhatTheFirstHasUncovered) {
  const auto below = box(&stage(), "below", {0, 0, 600, 600});
  const auto popup = box(&stage(), "popup", {0, 0, 600, 600});
  popup->listen(PointerEvent::CLICK, {popup, [&] { popup->detach(); }});
  hear(below, {PointerEvent::DOWN, PointerEvent::CLICK});
  const auto tap = [&](Point place) {
    input().press(place);
    input().release(place);
  };
  tap({300, 300});
  clock().wind(100);
  // At 100 from the first tap, this counts as a new one even after 100 ms; the later taps are 50
  // away and do not.
  tap({300, 400});
  EXPECT_EQ(heard(), "below down, below click, ") << "8 mm away";

  stage().add(popup);
  tap({300, 300});
  // Taps 100 to 400 ms after the first go unheard and the one at 500 ms gets through, so ignored
  // taps do not prolong the wait.
  for (int i = 0; i < 4; ++i) {
    clock().wind(100);
    tap({300, 350});
  }
  EXPECT_EQ(heard(), "");
  clock().wind(100);
  tap({300, 350});
  clock().wind(100);
  tap({300, 350});
  EXPECT_EQ(heard(), "below down, below click, below down, below click, ");

  clock().wind(500);
  stage().add(popup);
  tap({300, 300});
  // Handled 1000 ms after the popup went, the second tap may have been made as early as 33 ms
  // after it, and that earliest time decides.
  input().setEarliestTime(clock().now() + 33);
  clock().wind(1000);
  tap({300, 300});
  EXPECT_EQ(heard(), "") << "it came in while the game stood still";
}

TEST_F(InputTest, IgnoresWhoTapsOnWhereSomethingComesUp) {
  const auto table = box(&stage(), "table", {0, 0, 600, 600});
  const auto popup = box(&stage(), "popup", {200, 200, 200, 200});
  hear(popup, {PointerEvent::CLICK});
  const auto tap = [&](Point place) {
    input().press(place);
    input().release(place);
  };
  struct Case {
    Point tapped;
    std::int64_t before;  ///< the popup, in milliseconds
    std::int64_t after;
    const char* heard;
  };
  // With a tap 1900 ms before the popup, one 450 ms after it is ignored and one at 500 ms counts.
  // If the first tap was 2000 ms before, or beside the popup, 50 ms is enough.
  const Case cases[] = {{{300, 300}, 1900, 450, ""},
                        {{300, 300}, 1900, 500, "popup click, "},
                        {{300, 300}, 2000, 50, "popup click, "},
                        {{190, 300}, 1900, 50, "popup click, "}};  // beside it
  for (const Case& each : cases) {
    popup->detach();
    clock().wind(3000);
    tap(each.tapped);
    clock().wind(each.before);
    stage().add(popup);
    input().cameUp(*popup);
    clock().wind(each.after);
    // The step of 12 takes the tap at 190 to 202, just inside the popup's left edge at 200.
    tap({each.tapped.x + 12, each.tapped.y});
    EXPECT_EQ(heard(), each.heard) << each.tapped.x << " " << each.before << " " << each.after;
  }

  // However many come up one after the other, the player is not kept waiting for long.
  popup->detach();
  tap({300, 300});
  stage().add(popup);
  std::int64_t deaf = 0;
  // Reading the record also empties it. The bound of 10 s ends the loop if no tap gets through.
  for (; heard().empty() && deaf < 10'000; deaf += 100) {
    input().cameUp(*popup);
    clock().wind(100);
    tap({300, 300});
  }
  EXPECT_LE(deaf, 2500);
}

TEST_F(InputTest, DragsByTheGripWithinABox) {
  const auto table = box(&stage(), "table", {100, 100, 400, 200});
  table->setScale(2);
  const auto piece = box(table, "piece", {10, 10, 50, 50});
  piece->listen(PointerEvent::DOWN, {piece, [&] { input().drag(piece, Rect{0, 0, 100, 20}); }});
  Point seen;
  // Listening on the stage shows that the piece is at its new place before the move event gets
  // there.
  stage().listen(PointerEvent::MOVE, {&stage(), [&] { seen = piece->place(); }});
  input().press({130, 130});
  input().move({150, 134});
  // The grip is (130 - 100) / 2 - 10 = 5 into the piece both ways. The pointer at 150,134 is 25,17
  // in the table's coordinates, and less the grip that gives 20,12. The box limits the piece's
  // place in those same coordinates.
  EXPECT_EQ(seen, (Point{20, 12}));
  input().move({900, 600});
  EXPECT_EQ(seen, (Point{100, 20}));
  input().move({0, 0});
  EXPECT_EQ(seen, (Point{0, 0}));
  input().drop();
  input().move({150, 134});
  EXPECT_EQ(seen, (Point{0, 0}));
}

TEST_F(InputTest, WritesIntoTheFieldInFocus) {
  const auto field = make<TextField>();
  field->setWidth(200);
  field->setHeight(30);
  field->setEditable(true);
  field->setName("field");
  stage().add(field);
  stage().setName("stage");
  hear(field, {TextEvent::CHANGE});
  hear(&stage(), {KeyEvent::UP});
  input().type("lost");
  input().press({10, 10});
  input().release({10, 10});
  input().type("ab");
  input().keyDown(keyNamed("Backspace"));
  input().keyUp(keyNamed("Enter"));
  EXPECT_EQ(field->text(), "a");
  // The text "ab" comes as one change and the backspace as another, while the release of Enter
  // goes on up to the stage.
  EXPECT_EQ(heard(), "field change, field change, stage keyUp, ");
  input().press({500, 500});
  // The press alone takes the focus away; no release is needed.
  input().type("lost");
  EXPECT_EQ(field->text(), "a");
}

TEST(Keyboard, KnowsKeysByTheirNames) {
  EXPECT_EQ(keyNamed("Enter").code, KeyEvent::ENTER);
  EXPECT_EQ(keyNamed("Back").code, KeyEvent::BACK);
  EXPECT_EQ(keyNamed("F3").code, 114);
  EXPECT_EQ(keyNamed("a").code, 'A');
  // A letter has the capital's code but keeps its own character, while a key that writes nothing
  // has a null one.
  EXPECT_EQ(keyNamed("a").character, "a");
  EXPECT_TRUE(keyNamed("Left").character.isNull());
  EXPECT_THROW(keyNamed("Any"), Error);
}

}  // namespace
}  // namespace bg

/*
 * Checks a driver that takes commands as text, finds objects on the stage by name, path, label or
 * type, and answers ok or an error. The fixture builds two layers of buttons, and send() hands
 * over a line and winds the clock until the answer is there. The buttons add their labels to a
 * shared string, which shows what was really clicked.
 */
#include "runtime/driver/driver.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

/// A screen with a popup over it. Both have a button that closes its children to the pointer.
class DriverTest : public WorldTest {
 protected:
  DriverTest() {
    const auto lobby = layer("lobby");
    button(lobby, "play_btn", "PLAY", {100, 100});
    button(lobby, "close_btn", "CLOSE", {300, 100});
    popup_ = layer("popup");
    button(popup_, "close_btn", "OK", {100, 300});
    button(popup_, "buy_btn", "BUY", {300, 300});
  }

  Ref<Container> layer(const char* name) {
    const auto made = make<Container>();
    made->setName(name);
    world().stage().add(made);
    return made;
  }

  void button(const Ref<Container>& parent, const char* name, const char* label, Point place) {
    const auto made = make<Container>();
    made->setName(name);
    made->moveTo(place);
    made->setChildrenEnabled(false);
    made->drawing()->fill(0x808080).rect({0, 0, 120, 40});
    const auto text = make<TextField>(label);
    text->moveTo(10, 5);
    text->setWidth(60);
    text->setHeight(20);
    made->add(text);
    made->listen(PointerEvent::CLICK, {made, [this, label] { tapped_ += label; }});
    parent->add(made);
  }

  std::string send(const char* line) {
    std::string given;
    Driver::current().take(line, {&Driver::current(), [&](const Text& answer) { given = answer; }});
    // Commands are served as frames pass, so the clock has to run for the answer to come. An empty
    // string means that there is none yet.
    clock().windUntil([&] { return !given.empty(); });
    return given;
  }

  std::string tapped() { return std::exchange(tapped_, {}); }

  Ref<Container> popup_;

 private:
  std::string tapped_;
};

TEST_F(DriverTest, TapsWhatHasThatNameOrLabel) {
  EXPECT_EQ(send("tap play_btn"), "ok");
  EXPECT_EQ(send("tap PLAY"), "ok");
  EXPECT_EQ(send("tap popup/close_btn"), "ok");
  EXPECT_EQ(tapped(), "PLAYPLAYOK");
  EXPECT_EQ(send("tap close_btn"),
            "error two are called close_btn: lobby/close_btn and popup/close_btn");
  // Where tap refuses two matches, click takes one, here the lobby's.
  EXPECT_EQ(send("click close_btn"), "ok");
  EXPECT_EQ(tapped(), "CLOSE");
  EXPECT_EQ(send("tap lobby/BUY"), "error nothing that shows is called lobby/BUY");
  EXPECT_EQ(tapped(), "");
}

TEST_F(DriverTest, TapsOnlyWhatAPlayerCouldReach) {
  popup_->setArea(Rect{0, 0, 960, 640});
  EXPECT_EQ(send("tap play_btn"), "error lobby/play_btn cannot be tapped: popup takes the tap");
  // The popup now covers the lobby, so the lobby's close_btn is out of reach and the name is no
  // longer in doubt.
  EXPECT_EQ(send("tap close_btn"), "ok");
  EXPECT_EQ(tapped(), "OK");
  EXPECT_EQ(send("see PLAY"), "ok");
  EXPECT_EQ(send("see popup/TextField"), "ok");
  clock().wakeAt(clock().now() + 3000, world(), [&] { popup_->detach(); });
  // PLAY could be seen all along, but until waits for it to be within reach, which it is once the
  // popup goes after 3 seconds.
  EXPECT_EQ(send("until PLAY"), "ok");
  EXPECT_EQ(clock().now() / 1000, 3);
  // BUY went with the popup, so the command gives up after 10 seconds, at 13.
  EXPECT_EQ(send("until BUY"), "error nothing that shows is called BUY");
  EXPECT_EQ(clock().now() / 1000, 13);
}

TEST_F(DriverTest, ServesOneCommandAFrameInTheirOrder) {
  std::string heard;
  Driver& driver = Driver::current();
  driver.add("say", [&](const Driver::Command& command) {
    heard += command.words + std::to_string(command.frame) + " ";
    // False keeps the command for another frame, so each say runs in frames 0 and 1 before the
    // next command starts.
    return command.frame == 1;
  });
  driver.take("say a", {});
  driver.take("wait 1000", {});
  EXPECT_EQ(send("say b"), "ok");
  EXPECT_EQ(heard, "a0 a1 b0 b1 ");
  EXPECT_GE(clock().now(), 1000);
  EXPECT_EQ(send("sing"), "error unknown command: sing");
  EXPECT_EQ(send("press 1"), "error not a number: ");
  EXPECT_EQ(send("type hello"), "error no input field has the focus");
}

TEST_F(DriverTest, ListsWhatShows) {
  popup_->setVisible(false);
  // The lobby reaches from 100 to the close button's right edge at 300 + 120 = 420, so it is 320
  // wide.
  EXPECT_EQ(send("tree"),
            "Container lobby 100,100 320x40\n"
            "  Container play_btn 100,100 120x40\n"
            "    TextField \"PLAY\" 110,105 60x20\n"
            "  Container close_btn 300,100 120x40\n"
            "    TextField \"CLOSE\" 310,105 60x20\n"
            "ok");
}

}  // namespace
}  // namespace bg

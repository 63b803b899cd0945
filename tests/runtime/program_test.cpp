/*
 * Runs the whole program without a window and plays it through text commands, as a script outside
 * would. play() puts the commands into a file, makes that file the standard input, and collects
 * the answers and the exit status. The start function builds the screen or sets up a failure once
 * the program has its world. The tests then compare the answers, the status and what start saw.
 */
#include "runtime/program.h"

#include "runtime/device/device.h"
#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"
#include "tests/support/temp_folder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace bg {
namespace {

using testing::HasSubstr;

/// A button that opens the door, a piece to drag, and a field to write in.
void showMadeUpScreen() {
  Stage& stage = World::current().stage();
  const auto box = [&](const char* name, const Rect& place) {
    const auto made = make<Container>();
    made->setName(name);
    made->moveTo(place.x, place.y);
    made->drawing()->fill(0x2E7D32).rect({0, 0, place.width, place.height});
    stage.add(made);
    return made;
  };

  const auto button = box("door.openBtn", {100, 100, 120, 40});
  // The text lies on top of the button, so a tap on it has to count as a click on the button
  // itself.
  button->setChildrenEnabled(false);
  button->add(make<TextField>("OPEN"));
  // Captures box by copy, as the click comes after this function has returned.
  button->listen(PointerEvent::CLICK, {button, [box] { box("room", {400, 0, 100, 100}); }});

  const auto piece = box("piece", {100, 300, 50, 50});
  // A raw pointer is captured because a counted reference, stored in the piece's own listener,
  // would keep the piece alive for good.
  piece->listen(PointerEvent::DOWN, {piece, [piece = piece.get()] {
                                       // The height of 0 holds the piece at y = 300 while x may
                                       // move from 0 to 800.
                                       Input::current().drag(piece, Rect{0, 300, 800, 0});
                                     }});
  piece->listen(PointerEvent::UP, {piece, [] { Input::current().drop(); }});

  const auto field = make<TextField>();
  field->setName("name_txt");
  field->moveTo(100, 500);
  field->setWidth(200);
  field->setHeight(30);
  field->setEditable(true);
  stage.add(field);
}

/// What the program answers to these commands, and its exit status.
class ProgramTest : public testing::Test {
 protected:
  std::string play(const std::string& commands, const std::function<void()>& start,
                   const std::vector<std::string>& options = {"--size", "960x640"}) {
    // The temporary stream is closed at the end of this statement, so the commands are on disk
    // before the file is opened for reading.
    std::ofstream(folder_.path / "commands") << commands;
    // Keeps the real standard input, to be put back after the run.
    const int input = ::dup(STDIN_FILENO);
    const int file = ::open((folder_.path / "commands").c_str(), O_RDONLY);
    ::dup2(file, STDIN_FILENO);
    std::vector<std::string> words{"backgammon", "--headless", "--fast"};
    words.insert(words.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    // The pointers lead into words, which must not change from here on.
    for (std::string& word : words) arguments.push_back(word.data());
    testing::internal::CaptureStdout();
    status_ = runProgram(static_cast<int>(arguments.size()), arguments.data(), start, start);
    ::dup2(input, STDIN_FILENO);
    ::close(file);
    ::close(input);
    return testing::internal::GetCapturedStdout();
  }

  // Differs from both statuses the tests expect, so it cannot pass for the result of a run.
  int status_ = -1;
  const TempFolder folder_;
};

TEST_F(ProgramTest, IsPlayedFromOutside) {
  const std::filesystem::path picture = folder_.path / "screen.png";
  const std::string answers = play(
      "tap OPEN\n"
      "until piece\n"
      "press 110 310\n"
      "move 300 500\n"
      "release 310 310\n"
      "tap name_txt\n"
      "type Ana!\n"
      "key Backspace\n"
      "wait 60000\n"
      "tree\n"
      "shot " +
          picture.string() +
          "\n"
          "quit\n",
      showMadeUpScreen);
  // The room exists only if the tap on the text reached the button's listener.
  EXPECT_THAT(answers, HasSubstr("\nContainer room 400,0 100x100\n"));
  // Pressed at 110,310, the piece is held 10 right of and below its corner. The move to y = 500 is
  // kept within the bounds, and the release at 310,310 leaves it at 300,300.
  EXPECT_THAT(answers, HasSubstr("\nContainer piece 300,300 50x50\n"));
  // Backspace took away the exclamation mark.
  EXPECT_THAT(answers, HasSubstr("\nTextField name_txt \"Ana\" 100,500 200x30\n"));
  EXPECT_THAT(answers, Not(HasSubstr("error")));
  EXPECT_GT(std::filesystem::file_size(picture), 100);
  EXPECT_EQ(status_, 0);
}

TEST_F(ProgramTest, ReportsErrorsInItsExitStatus) {
  testing::internal::CaptureStderr();
  // Fails after the command has been answered with ok, so the error can show only on the error
  // output and in the status.
  const auto failAtTheEnd = [] {
    Device& device = World::current().device();
    device.listen(DeviceEvent::EXITING, {&device, [] { throw Error("bad end"); }});
  };
  EXPECT_EQ(play("quit", failAtTheEnd), "ok\n");
  EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("bad end"));
  EXPECT_EQ(status_, 1);
}

TEST_F(ProgramTest, OnlyTheUsualSizeGrowsWithTheDesktop) {
  const auto grows = [&](const std::vector<std::string>& options) {
    // Read inside the start function, while the program's world is the current one.
    bool result = false;
    play(
        "quit", [&] { result = World::current().setup().windowGrows; }, options);
    return result;
  };
  EXPECT_TRUE(grows({}));
  // Another option does not count as a choice of size.
  EXPECT_TRUE(grows({"--dpi", "200"}));
  EXPECT_FALSE(grows({"--size", "960x640"}));
}

}  // namespace
}  // namespace bg

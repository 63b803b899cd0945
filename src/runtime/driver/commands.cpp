/*
 * Registers the driver's general commands, which act on the current world through its input,
 * stage, network and device. A handler returns true once its command is complete. After false it
 * is called again, and tells from command.frame and command.elapsed() how far it has come. Wrong
 * words, missing controls and expired waits end a command by throwing an Error.
 */
#include "runtime/driver/commands.h"

#include "runtime/data/number.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/driver/control.h"
#include "runtime/driver/driver.h"
#include "runtime/input/input.h"
#include "runtime/input/keyboard.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"

#include <cmath>

namespace bg {

namespace {

using Command = Driver::Command;

Stage& stage() {
  return World::current().stage();
}

double number(std::string_view word) {
  const std::optional<double> parsed = parseNumber(word);
  if (!parsed) throw Error("not a number: " + std::string(word));
  return *parsed;
}

// For "12 34" the space is at 2, which gives "12" and "34". Without a space, both calls of min()
// keep the offsets inside the string, so the second word is empty and substr() does not throw.
Point twoNumbers(const Text& words) {
  const std::size_t space = std::min(words.find(' '), words.size());
  const std::string_view all = words;
  return {number(all.substr(0, space)), number(all.substr(std::min(space + 1, all.size())))};
}

/// Either X and Y, or the name of what is there.
Point place(const Text& words) {
  // A name that consists only of digits, dots, hyphens and spaces is therefore read as
  // coordinates.
  const bool isNamed = words.find_first_not_of("-.0123456789 ") != words.npos;
  return isNamed ? placeOf(stage(), words) : twoNumbers(words);
}

/// Presses in one frame and releases in the next. A press that is ignored, since it comes too soon
/// after the last click, is repeated.
bool tap(const Command& command) {
  Input& input = Input::current();
  // Still being pressed in a later frame shows that the press was accepted. Otherwise the control
  // is looked up afresh before the next attempt, as it may have moved or become covered meanwhile.
  if (command.frame > 0 && input.isPressed()) {
    input.release(input.place());
    input.leave();
    return true;
  }
  const Control control = findControl(stage(), command.words);
  if (!control.problem.empty()) throw Error(control.problem);
  input.press(control.place);
  return false;
}

bool tapIf(const Command& command) {
  // Once the press is down, reachability no longer matters: the control may vanish in response to
  // it, and ending here would leave out the release. A control out of reach before that completes
  // the command without an error.
  const bool isDown = command.frame > 0 && Input::current().isPressed();
  const bool isOutOfReach = !isDown && !findControl(stage(), command.words).problem.empty();
  return isOutOfReach || tap(command);
}

void type(const Command& command) {
  const Ref<TextField> field = stage().focus();
  if (!field || !field->editable()) throw Error("no input field has the focus");
  Input::current().type(command.words);
}

bool key(const Command& command) {
  const KeyEvent::Key key = keyNamed(command.words);
  if (command.frame > 0) {
    Input::current().keyUp(key);
    return true;
  }
  Input::current().keyDown(key);
  // Keys without a character, for which this is null, send only the key events. The release
  // follows in a later frame.
  if (!key.character.isNull()) Input::current().type(key.character);
  return false;
}

// Limits see, until and expect. Each tests its condition before the time, so a condition that
// holds at the last call still succeeds.
constexpr std::int64_t LONGEST_WAIT_MS = 10000;

bool see(const Command& command) {
  if (isShown(stage(), command.words)) return true;
  if (command.elapsed() >= LONGEST_WAIT_MS)
    throw Error("nothing that shows is called " + command.words);
  return false;
}

// Stricter than see: the control must be reachable by a tap, not just visible. When time runs out,
// the error gives the latest obstacle.
bool until(const Command& command) {
  const Control control = findControl(stage(), command.words);
  if (control.problem.empty()) return true;
  if (command.elapsed() >= LONGEST_WAIT_MS) throw Error(control.problem);
  return false;
}

bool expect(const Command& command) {
  if (World::current().acceptIncidents(command.words)) return true;
  if (command.elapsed() >= LONGEST_WAIT_MS) throw Error("no error or report says " + command.words);
  return false;
}

bool network(const Command& command) {
  // Checked first, since the comparison below would take any other word for "off".
  if (command.words != "on" && command.words != "off") throw Error("network can be on or off");
  World::current().network().setOnline(command.words == "on");
  return true;
}

/// Wraps a command that completes immediately.
Driver::Handler atOnce(std::function<void(Command&)> function) {
  return [function = std::move(function)](Command& command) {
    function(command);
    return true;
  };
}

Device& device() {
  return World::current().device();
}

}  // namespace

void addCommands(Driver& driver) {
  driver.add("tap", tap);
  driver.add("tap-if", tapIf);
  driver.add("press", atOnce([](auto& command) { Input::current().press(place(command.words)); }));
  driver.add("move", atOnce([](auto& command) { Input::current().move(place(command.words)); }));
  driver.add("release", atOnce([](auto& command) {
               Input::current().release(place(command.words));
               Input::current().leave();
             }));
  // Both happen in the same call, whereas tap lets a frame pass in between. The pointer also does
  // not leave afterwards.
  driver.add("click", atOnce([](auto& command) {
               const Point there = place(command.words);
               Input::current().press(there);
               Input::current().release(there);
             }));
  driver.add("type", atOnce(type));
  driver.add("key", key);

  driver.add("wait", [](auto& command) {
    // "wait 250" completes at the first call that finds at least 250 ms elapsed, so it can last up
    // to a frame longer.
    return command.elapsed() >= std::llround(number(command.words));
  });
  driver.add("until", until);
  driver.add("see", see);
  driver.add("expect", expect);
  driver.add("tree", atOnce([](auto& command) { command.output = listTree(stage()); }));
  driver.add("shot", atOnce([](auto& command) { stage().save(std::string(command.words)); }));

  driver.add("resize", atOnce([](auto& command) {
               const Point size = twoNumbers(command.words);
               stage().resize(size.x, size.y);
             }));
  driver.add("network", network);
  driver.add("open", atOnce([](auto& command) {
               device().dispatch(InvokeEvent(InvokeEvent::OPEN_URL, {command.words}));
             }));
  driver.add("suspend", atOnce([](auto&) { device().suspend(); }));
  driver.add("activate", atOnce([](auto&) { device().activate(); }));
  driver.add("deactivate", atOnce([](auto&) { device().deactivate(); }));
}

}  // namespace bg

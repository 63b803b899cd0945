#include "runtime/driver/commands.h"

#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/driver/driver.h"
#include "runtime/input/input.h"
#include "runtime/input/keyboard.h"
#include "runtime/number.h"
#include "runtime/world.h"

#include <cmath>

namespace bg {

namespace {

using Command = Driver::Command;

double number(std::string_view word) {
  const std::optional<double> parsed = parseNumber(word);
  if (!parsed) throw Error("not a number: " + std::string(word));
  return *parsed;
}

Point place(const Text& words) {
  const std::size_t space = std::min(words.find(' '), words.size());
  const std::string_view all = words;
  return {number(all.substr(0, space)), number(all.substr(std::min(space + 1, all.size())))};
}

/// A finger comes down in one frame and is lifted in the next.
bool tap(const Command& command) {
  Input& input = Input::current();
  if (command.frame > 0) {
    input.release(input.place());
    input.leave();
    return true;
  }
  const Control control = findControl(World::current().stage(), command.words);
  if (!control.problem.empty()) throw Error(control.problem);
  input.press(control.place);
  return false;
}

bool key(const Command& command) {
  const KeyEvent::Key key = keyNamed(command.words);
  if (command.frame > 0) {
    Input::current().keyUp(key);
    return true;
  }
  Input::current().keyDown(key);
  if (!key.character.isNull()) Input::current().type(key.character);
  return false;
}

bool until(const Command& command) {
  constexpr std::int64_t PATIENCE = 10000;
  const Control control = findControl(World::current().stage(), command.words);
  if (control.problem.empty()) return true;
  if (command.elapsed() >= PATIENCE) throw Error(control.problem);
  return false;
}

/// A command that is done at once.
template <class Function>
Driver::Handler atOnce(Function function) {
  return [function](Command& command) {
    function(command);
    return true;
  };
}

}  // namespace

void addCommands(Driver& driver) {
  driver.add("tap", tap);
  driver.add("press",
             atOnce([](const Command& command) { Input::current().press(place(command.words)); }));
  driver.add("move",
             atOnce([](const Command& command) { Input::current().move(place(command.words)); }));
  driver.add("release", atOnce([](const Command& command) {
               Input::current().release(place(command.words));
               Input::current().leave();
             }));
  driver.add("type", atOnce([](const Command& command) { Input::current().type(command.words); }));
  driver.add("key", key);
  driver.add("wait", [](const Command& command) {
    return command.elapsed() >= std::llround(number(command.words));
  });
  driver.add("until", until);
  driver.add("tree",
             atOnce([](Command& command) { command.output = listTree(World::current().stage()); }));
}

}  // namespace bg

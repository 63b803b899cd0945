/*
 * Works through a queue of command lines, calling the front command's handler once per input phase
 * until it returns true or throws. A new line asks for a frame, and each pass over a non-empty
 * queue asks for the next. Lines behind the front one wait, however many frames it takes.
 */
#include "runtime/driver/driver.h"

#include "runtime/driver/commands.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Driver> driver{};

}  // namespace

std::int64_t Driver::Command::elapsed() const {
  return World::now() - began;
}

Driver& Driver::current() {
  return *driver;
}

Driver::Driver() {
  World::current().frames().join(Frames::Phase::Input, {this, &Driver::serve});
  addCommands(*this);
}

void Driver::add(const std::string& name, Handler handler) {
  handlers_[name] = std::move(handler);
}

void Driver::take(const Text& line, const Callback<const Text&>& answer) {
  // The line "wait  500" gives the name "wait" and the words "500"; without a space, both
  // positions fall to the line's size and the words are empty.
  const std::size_t end = std::min(line.find(' '), line.size());
  const std::size_t words = std::min(line.find_first_not_of(' ', end), line.size());
  lines_.push_back({line.substr(0, end), {.words = line.substr(words)}, answer});
  World::current().frames().request();
}

void Driver::serve() {
  if (lines_.empty()) return;
  World::current().frames().request();
  Line& line = lines_.front();
  Command& command = line.command;
  if (command.frame == 0) command.began = World::now();
  std::string answer = "ok";
  try {
    const auto handler = handlers_.find(line.name);
    if (handler == handlers_.end()) throw Error("unknown command: " + line.name);
    if (!handler->second(command)) {
      ++command.frame;
      return;
    }
  } catch (const std::exception& error) {
    answer = std::string("error ") + error.what();
    std::replace(answer.begin(), answer.end(), '\n', ' ');
  }
  // Taken off the queue before the answer is called, so the callback can queue further lines.
  const Line done = std::move(lines_.front());
  lines_.pop_front();
  done.answer(done.command.output + answer);
}

}  // namespace bg

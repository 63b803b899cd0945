/*
 * Reads standard input line by line without blocking, and hands each line to the driver. answer()
 * prints the result and starts the next read, so a command is taken up once the one before it has
 * been answered.
 */
#include "runtime/driver/command_input.h"

#include "runtime/driver/driver.h"
#include "runtime/world/world.h"

#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/streambuf.hpp>
#include <unistd.h>

#include <iostream>

namespace bg {

struct CommandInput::Source {
  // The duplicate lets the stream close its own descriptor while standard input stays open.
  explicit Source(Loop& loop) : input(loop.io(), ::dup(STDIN_FILENO)) {}

  boost::asio::posix::stream_descriptor input;
  boost::asio::streambuf buffer;
};

CommandInput::CommandInput(Loop& loop, Callback<> atEnd)
    : source_(std::make_unique<Source>(loop)), atEnd_(std::move(atEnd)) {}

CommandInput::~CommandInput() = default;

void CommandInput::read() {
  waits_ = true;
  World& world = World::current();
  const Callback<bool> got(this, [this](bool more) {
    waits_ = false;
    std::istream lines(&source_->buffer);
    std::string line;
    // A last line without a newline is still carried out. The read that follows its answer then
    // finds nothing and calls atEnd_.
    if (std::getline(lines, line)) {
      Driver::current().take(line, {this, &CommandInput::answer});
    } else if (!more) {
      atEnd_();
    }
  });
  boost::asio::async_read_until(source_->input, source_->buffer, '\n',
                                [got, &world](const boost::system::error_code& error, std::size_t) {
                                  world.serve([&] { got(!error); });
                                });
}

void CommandInput::answer(const Text& answer) {
  std::cout << answer << std::endl;
  read();
}

}  // namespace bg

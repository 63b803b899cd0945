#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>

namespace bg {

/// Plays the game from outside: takes commands, one per line, and answers each when it is done,
/// with `ok` or with `error` and the reason. Commands run in the input phase, one per frame.
class Driver : public Object {
 public:
  /// A running command.
  struct Command {
    Text words;              ///< the arguments after its name
    std::int32_t frame = 0;  ///< the number of frames that it has run before
    std::int64_t began = 0;  ///< on the world's clock
    std::string output;      ///< lines that come before the answer
    std::int64_t elapsed() const;
  };
  /// Called in each frame until it returns true. An Error ends the command and becomes its answer.
  using Handler = std::function<bool(Command& command)>;

  static Driver& current();
  Driver();

  /// Adds a command, or replaces the one of that name.
  ///
  ///     Driver::current().add("coins", [](auto& command) { ... return true; });
  void add(const std::string& name, Handler handler);
  /// Queues a command line.
  void take(const Text& line, const Callback<const Text&>& answer);

 private:
  struct Line {
    std::string name;
    Command command;
    Callback<const Text&> answer;
  };

  void serve();

  std::map<std::string, Handler> handlers_;
  std::deque<Line> lines_;
};

}  // namespace bg

#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>

namespace bg {

/// Lets somebody outside play the game: takes commands, one a line, and answers each when it is
/// done, with `ok`, or with `error` and why. They are served as input is, one in each frame.
class Driver : public Object {
 public:
  /// A command on its way.
  struct Command {
    Text words;              ///< what stands behind its name
    std::int32_t frame = 0;  ///< how many frames it has had before this one
    std::int64_t began = 0;  ///< on the world's clock
    std::string output;      ///< lines that come before the answer
    std::int64_t elapsed() const;
  };
  /// Called in each frame until it is true. An Error ends it, and is the answer.
  using Handler = std::function<bool(Command& command)>;

  static Driver& current();
  Driver();

  /// Adds a command, or replaces the one of that name.
  ///
  ///     Driver::current().add("coins", [](auto& command) { ... return true; });
  void add(const std::string& name, Handler handler);
  /// Serves a line after all that came before it.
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

#pragma once

#include <functional>
#include <string>
#include <vector>

namespace bg {

struct ScreenSize {
  double width = 960;  ///< in pixels
  double height = 640;
  double dpi = 326;
  bool grows = true;  ///< whether its window is larger on a desktop of more than 1080 lines
};

/// What a game adds to the command line.
struct GameOptions {
  struct Option {
    const char* name;
    const char* help;
    const char* valueName;
    std::string* value;  ///< receives what was given
  };
  std::vector<Option> options;
  /// The screen that these options call for; `--size` and `--dpi` override it. A size that is given
  /// does not grow.
  std::function<ScreenSize()> screen = [] { return ScreenSize{}; };
};

/// Runs a game in one world until it is closed, in a window or driven from outside; `--help` lists
/// the options, one of which shows the gallery instead of the game. Returns the exit status: 1
/// after an unexpected error or error report, 2 when the game could not start.
int runProgram(int argc, char** argv, const std::function<void()>& game,
               const std::function<void()>& gallery, const GameOptions& own = {});

}  // namespace bg

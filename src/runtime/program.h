#pragma once

#include <functional>

namespace bg {

/// Runs a game in one world until it is closed, in a window or driven from outside; `--help` tells
/// the options, one of which shows the gallery of its art in place of the game. Gives the exit
/// status, which tells whether there was an unexpected error or error report.
int runProgram(int argc, char** argv, const std::function<void()>& game,
               const std::function<void()>& gallery);

}  // namespace bg

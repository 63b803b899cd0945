#pragma once

#include <string>

namespace bg {

/// Prints to standard error what is logged from now on: by the logger of that name, or by "all".
void printLog(const std::string& loggerName);

}  // namespace bg

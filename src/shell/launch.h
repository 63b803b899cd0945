#pragma once

#include "runtime/program.h"

#include <string>

namespace bg {

/// Which edition starts, in which build state and on which device: the options `--edition`,
/// `--state` and `--device`. An unknown value is an Error.
struct Launch {
  std::string edition = "mobile";  ///< "mobile", "web" or "local"
  std::string state;               ///< "DEV", "QA" or "PROD"; empty: that of the build
  /// "android-phone", "android-tablet", "iphone" or "ipad"; with the ending "-no-messenger" the
  /// mobile edition is not the messenger's.
  std::string device = "android-phone";

  ScreenSize screen() const;
  /// Puts the desktop's stand-ins in place and starts the game in the current world.
  void start() const;
};

}  // namespace bg

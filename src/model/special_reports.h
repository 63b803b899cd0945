#pragma once

#include "framework/logs/logger.h"

namespace bg {

/// An extra log about matches against the bot, which the setting "collect_logs" switches on.
class SpecialReports final {
 public:
  /// Reads the setting, once the configuration is loaded.
  static void init();

  template <class... Args>
  static void log(const Args&... values) {
    if (*isCollecting) lines->debug(values...);
  }
  /// Reports a win against the bot, with the entries of the shared match state.
  static void userSusepectedOfCheatingBot(const Text& matchId, const Value& serverEntries);

 private:
  static inline const PerWorld<Logger> lines{"SpecialReports", 100};
  static inline const PerWorld<bool> isCollecting{};
};

}  // namespace bg

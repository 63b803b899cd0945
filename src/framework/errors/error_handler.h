#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/callback.h"

#include <cstdint>
#include <functional>
#include <string_view>

namespace bg {

class RT3_Timer;

/// Runs callbacks in named zones, so that error reports show what was running, and starts named
/// timers. A zone does not catch errors.
class ErrorHandler final {
 public:
  /// Runs the function, then DO_AFTER_CATCH. An error leaves the zone at once, and its name stays
  /// on the stack for the report.
  template <class Function>
  static void catchErrors(std::string_view zoneName, const Function& function,
                          const List<Value>& args = {}) {
    const Zone zone(zoneName, args);
    function();
    zone.leave();
  }
  /// Wraps a function so that each call runs in a zone.
  template <class Function>
  static auto wrapWithCatch(const Text& zoneName, const Function& function) {
    return [zoneName, function](const auto&... args) {
      catchErrors(
          zoneName, [&] { function(args...); }, valuesOf(args...));
    };
  }

  // Timers that run in a zone of that name, and are listed while pending.

  static Ref<RT3_Timer> myTimeout(const Text& zoneName, const Callback<>& func,
                                  std::int32_t milliseconds);
  static Ref<RT3_Timer> myInterval(const Text& zoneName, const Callback<>& func,
                                   std::int32_t milliseconds);
  /// Only for a timer that has not fired yet.
  static void myClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer);
  static void myClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer);

  /// Sends an automatic report, once per run unless a user action caused it. Returns -1.
  static std::int32_t alwaysTraceAndSendReport(const Text& message, const Value& args,
                                               bool userGeneratedBug = false);
  static void handleError(const Error& error, const Value& args);

  /// Starts logging memory use and detecting freezes.
  static void startLogMemoryInterval();
  static constexpr std::int32_t MEM_INTERVAL_MILLI = 5000;

  /// The zones that are running, and those that an error has left behind.
  static Text getStackTraces();
  /// The same, with all pending timers.
  static Text getOngoingTimers();

  /// Times are in milliseconds of the world's clock.
  struct Shared {
    bool didReportError = false;  ///< suppresses further automatic reports
    std::function<void(std::int32_t, const Text&)> SEND_BUG_REPORT;
    bool IGNORE_FREEZE_BUG = false;                     ///< freezes are logged, never reported
    std::function<void(std::int32_t)> FREEZE_CALLBACK;  ///< receives the duration of each freeze
    std::int32_t FREEZING_BUCKETS_MILLI = 10000;        ///< a longer gap between zones is a freeze
    std::int32_t LAST_FROZE_ON = 0;
    std::int32_t MAX_FREEZE_TIME_MILLI = 70000;  ///< a longer freeze is reported
    std::int32_t IGNORE_FREEZE_LONGER_THAN = 300000;
    std::int32_t LAST_CATCH_ERRORS_ON = -1;  ///< -1: freeze detection is off
    Callback<> DO_AFTER_CATCH;               ///< runs at the end of each zone, inner ones first
  };
  static inline const PerWorld<Shared> shared{};

 private:
  class Zone {
   public:
    Zone(std::string_view name, const List<Value>& args);
    ~Zone();
    Zone(const Zone&) = delete;
    Zone& operator=(const Zone&) = delete;
    void leave() const;

   private:
    std::int64_t id_;
  };
};

}  // namespace bg

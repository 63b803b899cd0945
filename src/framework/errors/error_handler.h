#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/callback.h"

#include <cstdint>
#include <functional>
#include <string_view>

namespace bg {

class RT3_Timer;

/// Runs callbacks in named zones, so that error reports show what was running, and starts timers
/// that have names. A zone catches nothing.
class ErrorHandler final {
 public:
  /// Runs the function, then what DO_AFTER_CATCH holds. An error leaves the zone at once; its name
  /// stays on the stack for the report.
  template <class Function>
  static void catchErrors(std::string_view zoneName, const Function& function,
                          const List<Value>& args = {}) {
    const Zone zone(zoneName, args);
    function();
    zone.leave();
  }
  /// The same function, run in a zone at each call.
  template <class Function>
  static auto wrapWithCatch(const Text& zoneName, const Function& function) {
    return [zoneName, function](const auto&... args) {
      catchErrors(
          zoneName, [&] { function(args...); }, valuesOf(args...));
    };
  }

  // Timers that run in a zone of that name and are listed while they wait.

  static Ref<RT3_Timer> myTimeout(const Text& zoneName, const Callback<>& func,
                                  std::int32_t milliseconds);
  static Ref<RT3_Timer> myInterval(const Text& zoneName, const Callback<>& func,
                                   std::int32_t milliseconds);
  /// Only for one that has not fired yet.
  static void myClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer);
  static void myClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer);

  /// Sends an automatic report, one in a run unless the user's doing calls for it. Gives -1.
  static std::int32_t alwaysTraceAndSendReport(const Text& message, const Value& args,
                                               bool userGeneratedBug = false);
  static void handleError(const Error& error, const Value& args);

  /// Logs the memory in use from now on, and notices when the app stands still.
  static void startLogMemoryInterval();
  static constexpr std::int32_t MEM_INTERVAL_MILLI = 5000;

  /// The zones that are running, and those that an error has left behind.
  static Text getStackTraces();
  /// The same with all timers that wait.
  static Text getOngoingTimers();

  /// Times are in milliseconds of the world's clock.
  struct Shared {
    bool didReportError = false;  ///< no automatic report is sent any more
    std::function<void(std::int32_t, const Text&)> SEND_BUG_REPORT;
    bool IGNORE_FREEZE_BUG = false;                     ///< freezes are logged, never reported
    std::function<void(std::int32_t)> FREEZE_CALLBACK;  ///< hears how long each freeze was
    std::int32_t FREEZING_BUCKETS_MILLI = 10000;        ///< a longer gap between zones is a freeze
    std::int32_t LAST_FROZE_ON = 0;
    std::int32_t MAX_FREEZE_TIME_MILLI = 70000;  ///< a longer freeze is reported
    std::int32_t IGNORE_FREEZE_LONGER_THAN = 300000;
    std::int32_t LAST_CATCH_ERRORS_ON = -1;  ///< -1: nobody looks for freezes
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

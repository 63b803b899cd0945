#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/error.h"
#include "runtime/core/object.h"

#include <cstdint>

namespace bg {

/// The interface for error reports. The reporter derives from it and plugs itself in at start-up;
/// until then nothing is sent.
class MyErrorHandler : public Object {
 public:
  static constexpr const char* REPORT = "Report";
  static constexpr const char* THROW = "Throw";
  static constexpr const char* UNCAUGHT = "Uncaught";

  /// Sends a report, once per type and session, and shows nothing. Returns its id, or -1.
  static std::int32_t sendReport(const Text& message, const Text& type = REPORT,
                                 bool sendScreenShot = true);
  /// Reports a fatal error and shows its popup. Despite the name it does not throw.
  static void throwError(const Text& message, bool needReload = true, bool sendScreenShot = true);
  /// Reports an error that nobody caught.
  static void handleGlobalError(const Error& error, const Text& type = UNCAUGHT);

  /// Installs this world's reporter, which from then on receives all uncaught errors.
  static void plugIn(const Ref<MyErrorHandler>& reporter);

  struct Shared {
    bool DISABLE_ERROR_HANDLER = false;  ///< suppresses all reports
    Ref<MyErrorHandler> reporter;
  };
  static inline const PerWorld<Shared> shared{};

 protected:
  virtual std::int32_t report(const Text& message, const Text& type, bool sendScreenShot) = 0;
  virtual void fatal(const Text& message, bool needReload, bool sendScreenShot) = 0;
  virtual void uncaught(const Error& error, const Text& type) = 0;
};

/// Errors of low-level code, kept for the next report.
class ErrorLog {
 public:
  template <class... Args>
  static void log(const Args&... values) {
    lines->error(values...);
  }

 private:
  static inline const PerWorld<Logger> lines{"ErrorLog", 10};
};

}  // namespace bg

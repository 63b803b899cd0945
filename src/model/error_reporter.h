#pragma once

#include "framework/errors/my_error_handler.h"
#include "runtime/core/callback.h"

#include <set>

namespace bg {

/// Sends errors to the developers, with the logs. Each type of report is sent once per session.
class ErrorReporter final : public MyErrorHandler {
 public:
  /// Shows a fatal error; takes the report's id, and whether a new session is needed.
  using ShowError = Callback<std::int32_t, bool>;
  explicit ErrorReporter(ShowError showError) : showError_(std::move(showError)) {}

  /// Allows each type of report again, for a new session.
  void reset();

  struct Report {
    Text message;
    Text log;
    Text stackTrace = "";
    Text screenshot;  ///< null: the form has no such field
  };
  /// Sends a report, whatever was sent before, and returns its id.
  static std::int32_t post(const Report& report);

 protected:
  std::int32_t report(const Text& message, const Text& type, bool sendScreenShot) override;
  void fatal(const Text& message, bool needReload, bool sendScreenShot) override;
  void uncaught(const Error& error, const Text& type) override;

 private:
  const ShowError showError_;
  std::set<std::string> reported_;
  bool isFatal_ = false;
  Text stackTrace_ = "";  ///< of the last fatal or uncaught error
};

}  // namespace bg

#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/callback.h"
#include "runtime/core/per_world.h"
#include "runtime/data/value.h"
#include "runtime/display/display_object.h"

#include <cstdint>

namespace bg {

/// How far a load is, or how it ended.
struct LoadEvent {
  static constexpr const char* COMPLETE = "complete";
  static constexpr const char* PROGRESS = "progress";
  static constexpr const char* IO_ERROR = "ioError";
  static constexpr const char* SECURITY_ERROR = "securityError";  ///< it could not even begin
  static constexpr const char* STALLED = "timer";  ///< it had begun, then nothing more came

  Text type;
  Text url;
  Bytes data = Bytes::make();  ///< as much as has arrived
  Text failure;
  Ref<DisplayObject> picture;  ///< of an image that was loaded: the receiver's own

  /// Also when next to nothing came.
  bool isFailure() const;
  /// The data as text.
  Text text() const;
  Text toString() const;
};

/// Loads over HTTP. What fails, stalls, or brings next to nothing is tried anew after a pause,
/// three times in all; the caller hears of the last try.
class RT3_Loader final {
 public:
  using Handler = Callback<const LoadEvent&>;
  /// Without a handler for it, a failure shows the popup for fatal errors.
  struct Handlers {
    Handler success;
    Handler failure;
    Handler progress;
  };

  /// Sends variables with "GET" or "POST"; the answer is the event's text().
  static void sendToURL(const Dict& vars, const Text& method, const Text& url,
                        const Handlers& handlers);

  /// Loads a picture or a symbol, once in a run for all who ask for it; also a failure stays. Each
  /// of them gets an object of its own. What is known is told before the call returns.
  static void loadImage(const Text& imageUrl, const Handlers& handlers);
  /// Only loads it, for those who will ask.
  static void cacheImage(const Text& imageUrl);
  /// No new picture is begun until the pause ends.
  static void enterPause();
  static void exitPause();

  /// The full address: "/path" goes to the host of `domainURL`, "path" below it.
  static Text getURL(const Text& url);
  static Text removeQueryString(const Text& url);
  /// Reports a load that failed for good and shows the popup.
  static void criticalError(const LoadEvent& event, const Text& url);

  struct Settings {
    std::int32_t imageLoadingRetry = 3;  ///< tries of every load
    Text domainURL = "";
    Callback<const Text&> imageFailedFunc;  ///< hears first of a picture whose failure nobody took
    std::int32_t TIMEOUT_TIMER_MILLI = 30000;
    std::int32_t RETRY_DELAY_MILLI = 3000;
    std::size_t MIN_LEN = 3;  ///< an answer that is no longer has failed
  };
  static inline const PerWorld<Settings> settings{};
  /// Every step of every load.
  static inline const PerWorld<Logger> log{"Loader", 20};
};

}  // namespace bg

#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/callback.h"
#include "runtime/core/per_world.h"
#include "runtime/data/value.h"
#include "runtime/display/display_object.h"

#include <cstdint>

namespace bg {

/// The progress or the outcome of a load.
struct LoadEvent {
  static constexpr const char* COMPLETE = "complete";
  static constexpr const char* PROGRESS = "progress";
  static constexpr const char* IO_ERROR = "ioError";
  static constexpr const char* SECURITY_ERROR = "securityError";  ///< the load could not start
  static constexpr const char* STALLED = "timer";  ///< the load started and then stalled

  Text type;
  Text url;
  Bytes data = Bytes::make();  ///< as much as has arrived
  Text failure;
  Ref<DisplayObject> picture;  ///< the loaded image; the receiver may keep it

  /// Also true for a nearly empty answer.
  bool isFailure() const;
  /// The data as text.
  Text text() const;
  Text toString() const;
};

/// Loads over HTTP. A load that fails, stalls or is nearly empty is retried after a pause, three
/// tries in all; the caller gets the last result.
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

  /// Loads a picture or symbol once per run, caching failures too. Each caller gets its own object.
  /// A cached result is delivered before the call returns.
  static void loadImage(const Text& imageUrl, const Handlers& handlers);
  /// Preloads a picture.
  static void cacheImage(const Text& imageUrl);
  /// No new picture load starts until the pause ends.
  static void enterPause();
  static void exitPause();

  /// Resolves an address: "/path" against the host of `domainURL`, "path" below it.
  static Text getURL(const Text& url);
  static Text removeQueryString(const Text& url);
  /// Reports a load that has finally failed, and shows the popup.
  static void criticalError(const LoadEvent& event, const Text& url);

  struct Settings {
    std::int32_t imageLoadingRetry = 3;  ///< tries per load
    Text domainURL = "";
    Callback<const Text&>
        imageFailedFunc;  ///< called first for a picture failure without a handler
    std::int32_t TIMEOUT_TIMER_MILLI = 30000;
    std::int32_t RETRY_DELAY_MILLI = 3000;
    std::size_t MIN_LEN = 3;  ///< an answer of at most this length counts as failed
  };
  static inline const PerWorld<Settings> settings{};
  /// Every step of every load.
  static inline const PerWorld<Logger> log{"Loader", 20};
};

}  // namespace bg

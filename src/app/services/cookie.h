#pragma once

#include "runtime/core/callback.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace bg {

/// The few values that persist across runs, each under its key:
///
///     Cookie::write(Cookie::ofPlayer(userId, Cookie::MUTE_SFX), true);
class Cookie final {
 public:
  static constexpr const char* name = "qdr__bg";

  static constexpr const char* CRASH_LOG = "crash_log";     ///< a power cut may lose it
  static constexpr const char* DEVICE_ID = "deviceId";      ///< used by earlier versions
  static constexpr const char* MIRVO_TOKEN = "mirvoToken";  ///< kept encrypted
  static constexpr const char* IS_MIRVO_AUTHENTICATED = "isMirvoAuthenticated";
  static constexpr const char* POLL = "poll";

  /// The key of a per-player value.
  static Text ofPlayer(std::int32_t userId, std::string_view key) {
    return std::to_string(userId) + std::string(key);
  }
  static constexpr const char* MUTE_TRACKS = "_muteTracks";
  static constexpr const char* MUTE_SFX = "_muteSfx";
  static constexpr const char* FREE_SPINS_BET = "_freeSpinsBet";
  static constexpr const char* ENABLE_PUSH_NOTIFICATIONS =
      "_enablePushNotifications";  ///< null: on

  /// Null when nothing was written, or the store cannot be opened.
  static Value read(std::string_view key);
  /// Written to the device before the call returns; null removes the value. Calls one of the two
  /// callbacks.
  static void write(std::string_view key, const Value& value, const Callback<>& onSuccess = {},
                    const Callback<>& onFail = {});
};

}  // namespace bg

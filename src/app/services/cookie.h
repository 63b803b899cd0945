#pragma once

#include "runtime/callback.h"
#include "runtime/value.h"

#include <string_view>

namespace bg {

/// The few values that outlive the app, each under its key. What belongs to one player has a key
/// that begins with the player's id.
class Cookie final {
 public:
  static constexpr const char* name = "qdr__bg";

  static constexpr const char* CRASH_LOG = "crash_log";
  static constexpr const char* MIRVO_TOKEN = "mirvoToken";  ///< kept encrypted

  /// Null when nothing was written, or the store cannot be opened.
  static Value read(std::string_view key);
  /// On the device when the call returns; null takes the value away. One of the two hears how it
  /// went.
  static void write(std::string_view key, const Value& value, const Callback<>& onSuccess = {},
                    const Callback<>& onFail = {});
};

}  // namespace bg

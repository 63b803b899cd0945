#pragma once

#include "runtime/core/event.h"
#include "runtime/core/per_world.h"
#include "runtime/core/text.h"

namespace bg {

/// What a LocalConnection reports about a call.
class StatusEvent final : public Event {
 public:
  static constexpr const char* STATUS = "status";
  static constexpr const char* SECURITY_ERROR = "securityError";

  explicit StatusEvent(const char* type, Text itsLevel = {})
      : Event(type), level(std::move(itsLevel)) {}

  const Text level;  ///< "error" when the call has failed
};

/// A channel to another program on the same device.
class LocalConnection : public EventDispatcher {
 public:
  Weak<Object> client;  ///< receives the calls
};

namespace RT3_vs_RT2 {

/// Whether each report of a LocalConnection is logged.
inline const PerWorld<bool> DO_TRACE{false};

/// Sets the channel's client and tells `handlerFunc` whether each call succeeded. A security error
/// is a fatal error, and so is a failed call without a handler.
void addStatusListener(const Ref<LocalConnection>& channel, const Ref<Object>& client,
                       const Callback<bool>& handlerFunc = {});

}  // namespace RT3_vs_RT2

}  // namespace bg

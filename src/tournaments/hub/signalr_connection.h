#pragma once

#include "runtime/core/callback.h"
#include "runtime/world/world.h"
#include "tournaments/hub/signalr_message.h"
#include "tournaments/hub/signalr_request.h"
#include "tournaments/hub/signalr_settings.h"

namespace bg {

/// A transport to the hub. It serves one negotiated connection and is not reused once it has
/// stopped.
class ISignalRConnection : public Object {
 public:
  virtual void connect() = 0;
  /// A request that cannot go out now is not queued.
  virtual void send(const AbstractSignalrRequest& request) = 0;
  /// Must be called in every frame once the connection has started.
  virtual void update() = 0;
  virtual void stop() = 0;

  Callback<> onConnectionStarted;
  Callback<const AbstractSignalrMessage&> onMessageReceived;
  Callback<> onConnectioRetry;     ///< it has dropped, and the transport tries to get it back
  Callback<> onConnectioRestored;  ///< after a retry
  Callback<> onConnectioLost;      ///< for good

 protected:
  explicit ISignalRConnection(Ref<SignalRSettings> negotiated) : settings(std::move(negotiated)) {}

  /// The time in milliseconds, in the type of the settings' time-outs.
  static double now() { return static_cast<double>(World::now()); }

  const Ref<SignalRSettings> settings;
};

}  // namespace bg

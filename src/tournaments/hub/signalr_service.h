#pragma once

#include "runtime/inject/inject.h"
#include "runtime/network/http.h"
#include "runtime/tween/delayed_call.h"
#include "tournaments/hub/signalr_connection.h"

#include <map>

namespace bg {

/// Raised on the shared dispatcher, without data.
namespace SignalREvents {
inline constexpr const char* RECONNECTED = "SRReconnected";
/// The hub could not be reached, or the connection was given up. `stop()` does not raise it.
inline constexpr const char* LOST = "SRLost";
/// `finish()` has heard all that it waited for, or has given up.
inline constexpr const char* FINISHED = "SRFinished";
}  // namespace SignalREvents

/// The client of the tournament hub. It numbers the invocations and keeps each until the hub
/// acknowledges it, and raises every hub call as a typed event on the shared dispatcher.
class SignalRService final : public Object, public Injected {
 public:
  void postConstruct() override;

  /// Raises the carrier, an event type, once connected; at once when a transport is running.
  void connect(const Text& carrier = {});
  /// A request that is not acknowledged goes out again whenever a dropped connection is restored,
  /// unless an equal one was sent later.
  void send(AbstractSignalrRequest request);
  /// Sends none of the pending requests again.
  void forget() { pending_.clear(); }
  struct Finish {
    bool mayHubCall = false;  ///< waits for a hub call as well
  };
  /// Stops once everything that was sent is acknowledged, or after 30 s. Until then it seeks a lost
  /// connection again. A `connect` begins a new connection.
  void finish(const Finish& options = {.mayHubCall = false});
  /// Ends the connection, or the negotiation for one. Acknowledgements that are on their way are
  /// still taken.
  void stop();

  bool isDisconnected() const { return state_ == State::Disconnected; }

 private:
  enum class State { Disconnected, Connecting, Connected };

  void configCreated();
  void negotiate();
  void cancelNegotiation();
  void negotiated(const HttpAnswer& answer);
  void setUp(const Ref<ISignalRConnection>& transport);
  void setState(State state);
  void onFrame();

  void onStarted();
  void onMessage(const AbstractSignalrMessage& message);
  void dispatchResponse(const HubCall& call);
  void onRestored();
  void onLost();
  void lost();
  void sendPending();

  bool isFinishing() const { return !finishing_.isOver(); }
  void finished();

  State state_ = State::Disconnected;
  Text url_;
  Text carrier_;
  Ref<HttpCall> negotiation_;
  Ref<SignalRSettings> settings_;
  Ref<ISignalRConnection> transport_;
  std::int64_t transportStartTime_ = 0;

  Pending finishing_;  ///< ends `finish`
  Pending retry_;
  bool mayHubCall_ = false;

  std::int32_t nextCounter_ = 0;
  std::map<std::int32_t, AbstractSignalrRequest> pending_;
  Inject<EventDispatcher> dispatcher_;
};

}  // namespace bg

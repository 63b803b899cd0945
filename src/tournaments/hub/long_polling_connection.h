#pragma once

#include "runtime/network/http.h"
#include "tournaments/hub/signalr_connection.h"

namespace bg {

/// Carries the hub's traffic over HTTP: connects, starts, and then keeps one poll open. After a
/// failure it polls again until the connection is restored or its time has run out.
class LongPollingConnection final : public ISignalRConnection {
 public:
  static constexpr const char* LONG_POLLING = "longPolling";

  explicit LongPollingConnection(const Ref<SignalRSettings>& negotiated);

  void connect() override;
  void send(const AbstractSignalrRequest& request) override;
  void update() override;
  void stop() override;

 private:
  enum class State { Closed, Connecting, Connected, Reconnecting, Stopped };

  HttpRequest requestFor(const char* name, const Dict& body = Dict::make()) const;
  void poll();
  void unpoll();

  void gotPollAnswer(const HttpAnswer& answer);
  void gotAnswer(const HttpAnswer& answer);
  Value frameOf(const HttpAnswer& answer);
  void takeCursor(const Value& frame);
  void takeFrame(const Value& frame);

  void onMessage(const Value& frame);
  void onFail();
  void onUpdateStateConnected();
  void onUpdateStateReconnecting();
  void beginReconnection();
  void restore();
  void giveUp();

  const Dict query_;
  State state_ = State::Closed;
  Ref<HttpCall> poll_;  ///< the one in flight

  // Milliseconds of the world's clock.
  double pollStartedDate_ = 0;
  double lastMessageRecievedDate_ = 0;  ///< the end of the last poll
  double pollFailDate_ = 0;
  double reconnectionStartDate_ = 0;
};

}  // namespace bg

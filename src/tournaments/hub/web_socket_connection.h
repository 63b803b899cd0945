#pragma once

#include "runtime/network/socket.h"
#include "tournaments/hub/signalr_connection.h"

namespace bg {

/// Carries the hub's traffic over a WebSocket. It never reports a restored connection. The service
/// does not choose it.
class WebSocketConnection final : public ISignalRConnection {
 public:
  static constexpr const char* WEB_SOCKETS = "webSockets";

  explicit WebSocketConnection(const Ref<SignalRSettings>& negotiated)
      : ISignalRConnection(negotiated) {}

  void connect() override;
  void send(const AbstractSignalrRequest& request) override;
  void update() override;
  void stop() override;

  Callback<> onSlowConnection;

 private:
  enum class State { Closed, Connected, SlowConnection, Reconnecting, Disconnected };

  void opened();
  void gotMessage(const SocketEvent& event);
  void ended();
  void beginReconnection();
  void dropSocket();

  State state_ = State::Closed;
  Ref<Socket> socket_;
  double lastMessageRecievedDate_ = 0;
  double reconnectionStartDate_ = 0;
};

}  // namespace bg

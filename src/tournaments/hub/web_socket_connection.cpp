/*
 * Keeps a socket to the hub and judges its health by silence. opened() and gotMessage() stamp the
 * last sign of life, and update(), which has to be called regularly, measures the time since then
 * against the negotiated timeouts. From that and the state it reports a slow connection,
 * reconnects or gives up, and the owner hears of it through callbacks.
 */
#include "tournaments/hub/web_socket_connection.h"

#include "framework/logs/logger.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> webSocketConnectionLog{"WebSocketConnection", 1000};

}  // namespace

void WebSocketConnection::connect() {
  Text url = withQuery(settings->url + "connect", settings->transportQuery(WEB_SOCKETS));
  // Only the first four letters change, so "https" becomes "wss" and "http" becomes "ws".
  if (url.starts_with("http")) url.replace(0, 4, "ws");
  url += "&tid" + numberText(World::current().random().next());

  dropSocket();
  socket_ = make<Socket>();
  socket_->listen(SocketEvent::CONNECT, {this, &WebSocketConnection::opened});
  socket_->listen(SocketEvent::DATA, {this, &WebSocketConnection::gotMessage});
  socket_->listen(SocketEvent::CLOSE, {this, &WebSocketConnection::ended});
  socket_->listen(SocketEvent::FAILED, {this, &WebSocketConnection::ended});
  socket_->connect(url, {{"Origin", "*"}}, wrapToInt(settings->reconnectTimeout));
}

/// The owner may send as soon as it hears of the start, or stop the transport.
void WebSocketConnection::opened() {
  lastMessageRecievedDate_ = now();
  // The exchange reads the old state while it sets the new one. Only a socket opened from Closed
  // reports a start; one opened while Reconnecting becomes Connected without a call.
  if (std::exchange(state_, State::Connected) == State::Closed) onConnectionStarted();
}

void WebSocketConnection::send(const AbstractSignalrRequest& request) {
  if (!socket_ || !socket_->connected())
    return webSocketConnectionLog->warn("message is not sent: NO SOCKET");
  socket_->send(request.serializeToUTF());
}

void WebSocketConnection::gotMessage(const SocketEvent& event) {
  lastMessageRecievedDate_ = now();
  if (!onMessageReceived) return;
  if (event.data.empty()) throw Error("SignalrResponce invalid data: utf8Data not found!");
  const AbstractSignalrMessage message(parseJson(charsOf(event.data)));
  if (message.needsReconnect) beginReconnection();
  if (message.isDisconnected) stop();
  onMessageReceived(message);
}

void WebSocketConnection::ended() {
  webSocketConnectionLog->info("the socket has closed");
  dropSocket();
  if (state_ == State::Connected) return beginReconnection();
  // While Reconnecting, a failed attempt ends here without a report, as update() makes the next
  // one.
  if (state_ == State::Closed) onConnectioLost();
}

// With a keep-alive of 20 s and a disconnect timeout of 30 s, silence counts as slow from 13.4 s,
// starts a reconnection at 20 s and ends in a loss at 30 s.
void WebSocketConnection::update() {
  const double silence = now() - lastMessageRecievedDate_;
  if (state_ == State::Connected && silence >= settings->slowConnectionTimeout &&
      silence < settings->keepAliveTimeout) {
    state_ = State::SlowConnection;
    onSlowConnection();
  } else if (state_ == State::SlowConnection && silence >= settings->keepAliveTimeout &&
             silence < settings->disconnectTimeout) {
    dropSocket();
    beginReconnection();
  } else if (state_ == State::Reconnecting && silence >= settings->disconnectTimeout) {
    dropSocket();
    state_ = State::Disconnected;
    onConnectioLost();
  }
  if (state_ == State::Reconnecting &&
      now() - reconnectionStartDate_ >= settings->reconnectTimeout) {
    reconnectionStartDate_ = now();
    connect();
  }
}

void WebSocketConnection::stop() {
  if (!socket_) return;
  // Closed must be set before ended(), which would otherwise take a Connected socket for a dropped
  // one and reconnect.
  state_ = State::Closed;
  ended();
}

void WebSocketConnection::beginReconnection() {
  state_ = State::Reconnecting;
  reconnectionStartDate_ = now();
  onConnectioRetry();
}

void WebSocketConnection::dropSocket() {
  // The member is already null when close() runs, so a nested call finds nothing to close twice.
  if (const Ref<Socket> old = std::exchange(socket_, nullptr)) old->close();
}

}  // namespace bg

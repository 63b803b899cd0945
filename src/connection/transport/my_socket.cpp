/*
 * Carries payloads as frames over a TCP socket. The constructor ties the socket's events to the
 * ConnectionState; sendObject frames what goes out, and gotData feeds arriving bytes to the
 * FrameReader and passes on each payload they complete. A stream that cannot be read ends the
 * connection.
 */
#include "connection/transport/my_socket.h"

#include "framework/logs/logger.h"

namespace bg {

namespace {
const PerWorld<Logger> mySocketLog{"MySocket", 20};
}

MySocket::MySocket(const Ref<ConnectionState>& state, const Text& host, std::int32_t port,
                   std::int32_t connectTimeout)
    : state_(state) {
  // The listeners are in place before connect, so no outcome can be missed.
  state->addEvents(socket_, SocketEvent::DATA, {this, &MySocket::gotData});
  socket_->connect("tcp://" + host + ":" + std::to_string(port), {}, connectTimeout);
}

void MySocket::sendObject(const Bytes& payload) {
  // The socket may be lost before it has dispatched that.
  if (state_->isConnected() && socket_->connected()) socket_->send(frameOf(payload));
}

void MySocket::closeConnection() {
  socket_->close();
}

void MySocket::gotData(const SocketEvent& event) {
  reader_.add(event.data);
  // Checked again for each payload, because handling one may close the connection.
  while (state_->isConnected()) {
    Bytes payload;
    try {
      payload = reader_.next();
    } catch (const Error& error) {
      mySocketLog->error(error.message());
      return state_->closeUnreadable(this, error.message());
    }
    if (payload.isNull()) return;
    state_->passData(payload);
  }
}

}  // namespace bg

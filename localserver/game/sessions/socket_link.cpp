/*
 * Carries a client's payloads over TCP as frames: received bytes gather in the reader, and each
 * complete frame goes on to gotPayload().
 */
#include "localserver/game/sessions/socket_link.h"

namespace bg::local {

SocketLink::SocketLink(const Ref<Socket>& socket, const Ref<Faults>& faults)
    : ClientLink(faults), socket_(socket) {
  socket_->listen(SocketEvent::DATA, {this, &SocketLink::gotData});
  socket_->listen(SocketEvent::CLOSE, {this, &SocketLink::gotEnd});
  socket_->listen(SocketEvent::FAILED, {this, &SocketLink::gotEnd});
}

void SocketLink::close() {
  ClientLink::close();
  socket_->close();
}

void SocketLink::sendPayload(const Bytes& payload) {
  if (socket_->connected()) socket_->send(frameOf(payload));
}

void SocketLink::gotData(const SocketEvent& event) {
  reader_.add(event.data);
  try {
    // Checked for every frame, as handling one may close the socket.
    while (socket_->connected()) {
      const Bytes payload = reader_.next();
      // The rest of an unfinished frame comes with later data.
      if (payload.isNull()) return;
      gotPayload(payload);
    }
  } catch (const Error& error) {
    gotNonsense(error.message());
  }
}

}  // namespace bg::local

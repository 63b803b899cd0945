/*
 * Joins a socket and a frame reader into a ClientLink, so that sessions need not know how their
 * client is connected.
 */
#pragma once

#include "connection/transport/frame_reader.h"
#include "localserver/game/sessions/client_link.h"
#include "runtime/network/socket.h"

namespace bg::local {

/// A client on a TCP socket.
class SocketLink final : public ClientLink {
 public:
  SocketLink(const Ref<Socket>& socket, const Ref<Faults>& faults);
  void close() override;

 protected:
  void sendPayload(const Bytes& payload) override;

 private:
  void gotData(const SocketEvent& event);

  Ref<Socket> socket_;
  // Keeps unfinished frames between DATA events.
  FrameReader reader_;
};

}  // namespace bg::local

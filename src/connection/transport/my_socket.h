/*
 * Declares the socket transport, which holds its socket and reader for as long as it lives, so
 * that the start of an unfinished frame is kept between data events.
 */
#pragma once

#include "connection/transport/connection_state.h"
#include "connection/transport/frame_reader.h"
#include "connection/transport/my_connection.h"
#include "runtime/network/socket.h"

#include <cstdint>

namespace bg {

/// Carries payloads in frames over TCP.
class MySocket final : public MyConnection {
 public:
  MySocket(const Ref<ConnectionState>& state, const Text& host, std::int32_t port,
           std::int32_t connectTimeout);

  void sendObject(const Bytes& payload) override;
  void closeConnection() override;

 private:
  void gotData(const SocketEvent& event);

  Ref<ConnectionState> state_;
  Ref<Socket> socket_ = make<Socket>();
  // Serves a single connection, since the first byte fixes its mode for good.
  FrameReader reader_;
};

}  // namespace bg

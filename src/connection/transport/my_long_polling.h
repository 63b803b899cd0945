#pragma once

#include "connection/transport/connection_state.h"
#include "connection/transport/my_connection.h"
#include "framework/loading/rt3_loader.h"

#include <cstdint>
#include <map>

namespace bg {

/// Carries payloads in HTTP requests. The server holds one open until it has data.
class MyLongPolling final : public MyConnection {
 public:
  MyLongPolling(const Ref<ConnectionState>& state, const Text& host, std::int32_t port,
                std::int32_t userId);

  /// The base address of a server, which speaks HTTPS if the game server's API does.
  static Text getTargetIP(const Text& host, std::int32_t port);

  void sendObject(const Bytes& payload) override;
  /// Pending replies still arrive, and are dropped.
  void closeConnection() override {}
  std::int32_t getWaitingCount() const override { return waitingCount_; }
  /// Keeps a request open.
  void processingDone() override;

 private:
  void succeeded(const LoadEvent& event);
  void failed(const Text& why);
  /// The next reply in the server's order, once it has arrived.
  Dict takeNext();
  void handle(const Dict& reply);

  Ref<ConnectionState> state_;
  Text url_;
  Text key_;
  Bytes ALIVE_MSG_;
  std::int32_t waitingCount_ = 0;
  std::int32_t sendNum_ = 0;
  std::int32_t gotNum_ = 0;
  std::map<std::int32_t, Dict> outOfOrder_;
};

}  // namespace bg

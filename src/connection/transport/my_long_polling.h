#pragma once

#include "connection/transport/connection_state.h"
#include "connection/transport/my_connection.h"
#include "framework/loading/rt3_loader.h"

#include <cstdint>
#include <map>

namespace bg {

/// Carries payloads in HTTP requests. The server holds one open until it has something to say.
class MyLongPolling final : public MyConnection {
 public:
  MyLongPolling(const Ref<ConnectionState>& state, const Text& host, std::int32_t port,
                std::int32_t userId);

  /// What the addresses of a server begin with.
  static Text getTargetIP(const Text& host, std::int32_t port);

  void sendObject(const Bytes& payload) override;
  /// What is on its way still comes, and goes nowhere.
  void closeConnection() override {}
  std::int32_t getWaitingCount() const override { return waitingCount_; }
  /// Keeps a request open.
  void processingDone() override;

 private:
  void succeeded(const LoadEvent& event);
  void failed(const Text& why);
  /// The next reply in the server's order, once it is there.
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

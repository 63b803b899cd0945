#pragma once

#include "runtime/network/network_task.h"

#include <cstdint>
#include <memory>
#include <string_view>

namespace bg {

struct SocketEvent : Event {
  static constexpr const char* CONNECT = "connect";
  static constexpr const char* DATA = "socketData";
  static constexpr const char* CLOSE = "close";     ///< the other side closed it
  static constexpr const char* FAILED = "ioError";  ///< not reached, or lost

  explicit SocketEvent(const char* type) : Event(type) {}
  Bytes data;    ///< any part of a TCP stream, or one whole WebSocket message
  Text failure;  ///< what went wrong
};

/// A TCP or WebSocket connection. It closes when it is destroyed.
class Socket : public NetworkTask {
 public:
  static constexpr std::int32_t CONNECT_TIMEOUT = 20000;

  Socket() = default;
  /// Wraps a connection that a server has accepted.
  explicit Socket(std::shared_ptr<Network::Link> link);

  /// Connects to "tcp://host:port" or "ws://host/path"; headers apply to a WebSocket. TLS is not
  /// supported: other schemes fail.
  void connect(const Text& url, const HttpHeaders& headers = {},
               std::int64_t timeout = CONNECT_TIMEOUT);
  bool connected() const { return connected_; }
  /// An Error when it is not connected.
  void send(const Bytes& data);
  void send(std::string_view text);
  /// Closes the connection; no local event follows.
  void close();

 protected:
  void created() override;
  bool awaits() const override { return unanswered_ || NetworkTask::awaits(); }
  void hangUp() override;
  void failed(const Text& why) override;

 private:
  void hear();
  void gotOpen();
  void gotData(const Bytes& data);
  void gotEnd(const Text& failure);
  void write(const Bytes& data, bool isText);

  std::shared_ptr<Network::Link> link_;
  bool connected_ = false;
  bool unanswered_ = false;  // nothing has arrived since the last send
};

}  // namespace bg

#pragma once

#include "runtime/network/network.h"
#include "runtime/world/world.h"
#include "tests/connection/noted.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace bg {

/// A client and a game server, each in its own world, that exchange numbered messages while links
/// break. In the end each must have received all of them, once and in order.
class Conversation {
 public:
  struct Setup {
    Clock& clock;
    Network& client;
    Network& server;
    std::uint64_t seed;
    bool isPolling = false;
    bool isShort = false;  ///< without faults that are noticed only after 40 s
  };
  explicit Conversation(const Setup& setup);
  ~Conversation();

  bool isOver() const;
  /// What went wrong; empty when nothing did.
  std::string verdict();

 private:
  void at(std::int64_t time, World& world, const std::function<void()>& step);
  void scheduleTalk();
  void scheduleFault(std::int64_t time);
  void request();
  void say();
  std::vector<std::int32_t> heardByClient() const;

  const Setup setup_;
  Random random_;
  World client_;
  World server_;
  Ref<NotedRoomClient> room_;
  Ref<NotedChannel> channel_;
  Ref<ServerConnectionListenerImpl> listener_;
  Ref<local::GameServer> game_;
  Ref<local::LocalServer> http_;
  Ref<local::GameSession> session_;
  std::vector<std::string> errors_;
  std::int64_t end_ = 0;
  std::int32_t requests_ = 0;
  std::int32_t said_ = 0;
  std::vector<std::int32_t> requestsHeard_;
};

}  // namespace bg

#pragma once

#include "localserver/game/room_server.h"
#include "localserver/judge.h"

#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

namespace bg {

/// The game server in a world of its own.
class Server {
 public:
  Server(Clock& clock, Network& network, std::uint64_t seed)
      : world_({.clock = clock, .network = &network, .seed = seed}) {
    world_.onError([](const Error& error) { ADD_FAILURE() << "Server: " << error.message(); });
    world_.run([&] {
      game_ = make<GameServer>();
      rooms_ = make<RoomServer>(game_);
    });
  }
  ~Server() {
    world_.run([&] {
      for (const Text& complaint : complaints()) ADD_FAILURE() << complaint;
      rooms_ = nullptr;
      game_ = nullptr;
    });
  }

  std::vector<Text> takeComplaints() {
    return world_.run([] { return std::exchange(complaints(), {}); });
  }
  std::string address() { return "127.0.0.1:" + std::to_string(game_->port()) + ":socket"; }
  void dropLinks() {
    world_.run([&] { game_->dropLinks(); });
  }

 private:
  World world_;
  Ref<GameServer> game_;
  Ref<RoomServer> rooms_;
};

}  // namespace bg

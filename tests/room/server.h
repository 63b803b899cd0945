/*
 * Runs a game server and a room server in a World of their own, on the caller's clock and network.
 * Errors in that World, and violations still noted at the end, fail the running test.
 */
#pragma once

#include "localserver/game/rooms/room_server.h"
#include "localserver/server_log.h"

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
      game_ = make<local::GameServer>();
      rooms_ = make<local::RoomServer>(game_);
    });
  }
  ~Server() {
    world_.run([&] {
      // A test that expects violations must fetch them with takeViolations() first, which also
      // clears them.
      for (const Text& violation : local::violations()) ADD_FAILURE() << violation;
      // Released before the game server it was made with.
      rooms_ = nullptr;
      game_ = nullptr;
    });
  }

  std::vector<Text> takeViolations() {
    return world_.run([] { return std::exchange(local::violations(), {}); });
  }
  std::string address() { return "127.0.0.1:" + std::to_string(game_->port()) + ":socket"; }
  void dropLinks() {
    world_.run([&] { game_->dropLinks(); });
  }

 private:
  World world_;
  Ref<local::GameServer> game_;
  Ref<local::RoomServer> rooms_;
};

}  // namespace bg

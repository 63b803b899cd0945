#pragma once

#include "room/client/room_logic.h"
#include "runtime/network/network.h"
#include "tests/room/game/random_player.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace bg {

/// A minimal client in its own world. It seeks an opponent, plays some matches by random moves,
/// chats in each, and leaves.
class Player {
 public:
  struct Setup {
    Clock& clock;
    Network& network;
    std::int32_t userId;
    std::string server;  ///< its address
    std::int32_t room = 1;
    std::string matchString = "Random";
    std::int32_t matches = 2;
    std::int32_t patience = 0;  ///< resigns after so many milliseconds; 0: never
  };
  explicit Player(const Setup& setup);
  ~Player();

  bool hasLeft();
  bool isPlaying();
  /// The moves, the chat and the result: identical for both players of a match.
  std::string story();
  /// Why the last match ended.
  EnumMatchOver lastReason();
  /// The connection messages that the player was shown.
  const std::vector<std::string>& troubles() const { return troubles_; }

  World& world() { return world_; }

 private:
  class Screen;

  std::vector<std::string> troubles_;
  World world_;
  Ref<RandomPlayer> game_;
  Ref<Screen> screen_;
};

}  // namespace bg

#pragma once

#include "room/room_logic.h"
#include "runtime/network/network.h"
#include "tests/room/game/random_player.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace bg {

/// A player's whole app, as far as the room server knows it, in a world of its own. It seeks an
/// opponent, plays some matches by random moves, says a word in each, and leaves.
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
  /// All that was played and said, and how it ended: the same for both players of a match.
  std::string story();
  /// Why the last match ended.
  EnumMatchOver lastReason();
  /// What the player was told about the connection.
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

#pragma once

#include "minigames/hub/i_mini_game.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace bg {

/// The registry of the session's mini-games. In the messenger edition it reads every configuration
/// as absent, so only a banner opens a game there.
class MiniGames final {
 public:
  static constexpr const char* HIGH_LOW = "HighOrLow";
  static constexpr const char* BLACK_JACK = "BlackJack";
  static constexpr const char* SLOTS = "Slots";

  using GameClass = Ref<IMiniGame> (*)();
  /// Builds and configures a game. No effect when the name is registered.
  static void createGame(std::string_view name, GameClass gameClass, const Value& config);
  /// Null when there is none.
  static Ref<IMiniGame> getGame(std::string_view name);
  static Value getConfig(std::string_view name);
  /// The games, in the order of their creation.
  static std::vector<Ref<IMiniGame>> getGames();

  /// Whether the screens offer the game with a button.
  static bool isActive(std::string_view name);
  /// Every how many matches the game opens by itself; 0: never.
  static std::int32_t popup(std::string_view name);
  static bool isConfigsLoaded();

  static void dispose();
};

}  // namespace bg

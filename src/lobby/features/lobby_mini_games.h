#pragma once

#include "lobby/features/lobby_feature.h"
#include "runtime/display/container.h"

namespace bg {

/// What the lobby asks of the mini-games.
class LobbyMiniGames : public LobbyFeature<LobbyMiniGames> {
 public:
  static constexpr const char* HIGH_OR_LOW = "HighOrLow";
  static constexpr const char* BLACKJACK = "BlackJack";
  static constexpr const char* SLOTS = "Slots";

  /// Loads their configuration if need be, and calls back once they can be shown.
  virtual void whenLoaded(const Callback<>&) {}
  virtual bool isMinigamesLoaded() { return false; }
  virtual bool isActive(const Text&) { return false; }
  virtual void setLayer(const Ref<Container>&) {}
  virtual void openMiniGame(const Text&) {}
};

}  // namespace bg

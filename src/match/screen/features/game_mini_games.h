#pragma once

#include "runtime/display/container.h"

#include <string_view>

namespace bg {

/// What the game screen needs of the mini-games. By default none is active.
class GameMiniGames : public Object {
 public:
  static constexpr const char* HIGH_OR_LOW = "HighOrLow";
  static constexpr const char* BLACK_JACK = "BlackJack";
  static constexpr const char* SLOTS = "Slots";

  virtual bool isConfigsLoaded() const { return false; }
  /// Asks for the configurations, and calls back when they are loaded.
  virtual void loadConfigs(const Callback<>& /*onLoaded*/) {}
  virtual bool isActive(std::string_view /*name*/) const { return false; }
  /// Every how many matches the game opens by itself; 0: never.
  virtual std::int32_t popup(std::string_view /*name*/) const { return 0; }

  /// `offset` is the room to leave at the bottom edge.
  virtual void setLayer(const Ref<Container>& /*layer*/, double /*offset*/) {}
  virtual bool isOpened() const { return false; }
  virtual void openMiniGame(std::string_view /*name*/) {}
};

}  // namespace bg

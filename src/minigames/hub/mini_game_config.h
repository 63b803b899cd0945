#pragma once

#include "app/services/bg_loader_event.h"

#include <set>
#include <string_view>

namespace bg {

class Controls;

class MiniGameConfigEvent final : public Event {
 public:
  /// Every needed configuration has arrived.
  static constexpr const char* CONFIG_LOADED = "ConfigLoaded";

  MiniGameConfigEvent() : Event(CONFIG_LOADED) {}
};

/// Loads the configurations of the mini-games, and builds each game when its own arrives.
class MiniGameConfig final : public EventDispatcher {
 public:
  static Ref<MiniGameConfig> getInstance();

  /// What a screen does at its start: loads what is missing, and calls back once the buttons of
  /// the games can be shown, unless `ui` is disposed by then.
  void whenLoaded(Controls& ui, const Callback<>& showButtons);
  /// Requests the configurations that are not held yet.
  void loadMinigamesConfig();
  bool isMinigamesLoaded() const;

  void dispose();

 private:
  void gotConfig(const BGLoaderEvent& reply);

  std::set<std::string_view> loaded_;  // names of games
};

}  // namespace bg

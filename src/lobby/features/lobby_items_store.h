#pragma once

#include "lobby/features/lobby_feature.h"
#include "runtime/display/container.h"

namespace bg {

/// What the lobby asks of the items-store panel.
class LobbyItemsStore : public LobbyFeature<LobbyItemsStore> {
 public:
  /// Seats the panel on a layer; the number is the y of its open position.
  virtual void setLayer(const Ref<Container>&, double) {}
  /// Applies its open or closed state again, without a slide.
  virtual void restore() {}
  /// Slides it open as the player's own action, or closed when it is open.
  virtual void toggle() {}
};

}  // namespace bg

#pragma once

#include "lobby/carousel/location_icon.h"
#include "lobby/view/lobby_view.h"

#include <vector>

namespace bg {

/// The location icons in the lobby's carousel: which ones show, their locks, and the highlight.
class LobbyLocations final : public Object, public IDisposable {
 public:
  /// Adds an icon for each location that the player is to see.
  explicit LobbyLocations(const Ref<LobbyView>& view);

  /// The locations' icons, in the carousel's order.
  const std::vector<Ref<LocationIcon>>& icons() const { return icons_; }
  /// Replaces all icons by those of the current location list.
  void rebuild();

  void updateLocks();
  void removeLocks();

  /// Brings a location into the carousel's second place. Does nothing for null.
  void scrollTo(const Ref<Level>& level);
  const Ref<Level>& highlighted() const { return highlighted_; }
  void highlight(const Ref<Level>& level);

  void dispose() override;

 private:
  const Ref<LobbyView> view_;
  std::vector<Ref<LocationIcon>> icons_;
  Ref<Level> highlighted_;
};

}  // namespace bg

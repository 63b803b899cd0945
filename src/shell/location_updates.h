#pragma once

#include "runtime/core/object.h"
#include "runtime/data/value.h"

namespace bg {

class BGLoaderEvent;

/// Applies the locations that the game server pushes: at once in the lobby, otherwise at the next
/// entry into it, so that a running match keeps its location. A match that is being started keeps
/// its location, too.
class LocationUpdates final : public Object {
 public:
  LocationUpdates();

 private:
  void received(const BGLoaderEvent& event);
  void stateChanged();
  void startEnded();
  void applyInLobby(bool returnedFromGame);

  Value pending_;  // the newest update; null when none waits
};

}  // namespace bg

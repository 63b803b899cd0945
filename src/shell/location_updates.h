#pragma once

#include "runtime/core/object.h"
#include "runtime/data/value.h"

namespace bg {

class BGLoaderEvent;

/// Applies the locations that the game server pushes: at once in the lobby, otherwise at the next
/// entry into it, so that a running match keeps its location.
class LocationUpdates final : public Object {
 public:
  LocationUpdates();

 private:
  void received(const BGLoaderEvent& event);
  void stateChanged();

  Value pending_;  // the newest update; null when none waits
};

}  // namespace bg

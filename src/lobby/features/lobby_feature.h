#pragma once

#include "runtime/core/event.h"
#include "runtime/core/per_world.h"

namespace bg {

/// The base of the interfaces through which the lobby reaches other features. Each does nothing
/// until an implementation is installed at start-up.
template <class Feature>
class LobbyFeature : public EventDispatcher {
 public:
  static Ref<Feature> instance() {
    if (!*installed) *installed = make<Feature>();
    return *installed;
  }
  static void setInstance(const Ref<Feature>& feature) { *installed = feature; }

 private:
  static inline const PerWorld<Ref<Feature>> installed{};
};

}  // namespace bg

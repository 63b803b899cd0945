#pragma once

#include "runtime/core/object.h"
#include "runtime/core/per_world.h"

namespace bg {

/// What the board needs of the item store and the tournaments. By default there are neither.
class BoardHooks : public Object {
 public:
  /// Opens the store, as the player's own action, on its "Dice" category.
  virtual void openDiceStore() {}
  virtual bool isAtTournamentLocation() const { return false; }

  struct Installed {
    Ref<BoardHooks> hooks = make<BoardHooks>();
  };
  static const PerWorld<Installed> installed;
};
inline const PerWorld<BoardHooks::Installed> BoardHooks::installed{};

}  // namespace bg

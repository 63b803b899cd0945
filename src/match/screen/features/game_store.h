#pragma once

#include "runtime/display/container.h"

namespace bg {

/// What the game screen needs of the items store. The default shows nothing.
class GameStore : public Object {
 public:
  /// Gives the sliding panel its layer and the y of its lower edge. It stays open or closed.
  virtual void setLayer(const Ref<Container>& /*layer*/, double /*openY*/) {}
  /// Slides the panel open or shut, at the player's wish.
  virtual void toggle() {}
  /// Puts the gift that each player sends into a slot over the other player's picture.
  virtual void addGifts(const Ref<Container>& /*myGiftSlot*/,
                        const Ref<Container>& /*opGiftSlot*/) {}
};

}  // namespace bg

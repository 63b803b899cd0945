#pragma once

#include "runtime/core/object.h"

#include <cstdint>

namespace bg {

/// Receives the items that the player picks or drops in the store. The match controller fills it.
class ItemChoices : public Object {
 public:
  // These hold from match to match.
  virtual void sendDice(std::int32_t id) = 0;
  virtual void sendCup(std::int32_t id) = 0;
  virtual void sendMascot(std::int32_t id) = 0;
  virtual void sendRemoveDice() = 0;
  virtual void sendRemoveCup() = 0;
  virtual void sendRemoveMascot() = 0;

  // These have no effect outside a match.
  /// Arms a blessing for the player's next roll.
  virtual void useBless(std::int32_t id) = 0;
  virtual void sendGift(std::int32_t id) = 0;
};

}  // namespace bg

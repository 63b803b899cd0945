#pragma once

#include "runtime/core/event.h"

namespace bg {

/// The board's request to roll. The match controller answers with `BoardContainer::rollDice`.
class RollDiceEvent final : public Event {
 public:
  static constexpr const char* ROLL = "roll";

  RollDiceEvent(const char* type, bool byButton) : Event(type), isButtonClicked(byButton) {}

  const bool isButtonClicked;  ///< false for an automatic roll
};

}  // namespace bg

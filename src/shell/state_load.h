#pragma once

#include "app/screens/state_base.h"

namespace bg {

/// Shows that the game is loading. A player who is not signed in is sent back to do so.
class StateLoad final : public StateBase {
 public:
  void init() override;
};

}  // namespace bg

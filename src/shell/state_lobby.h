#pragma once

#include "app/screens/state_base.h"

namespace bg {

/// The main screen between matches.
class StateLobby final : public StateBase {
 public:
  void init() override;
};

}  // namespace bg

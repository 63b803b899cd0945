#pragma once

#include "minigames/blackjack/bj_state.h"
#include "runtime/display/clip.h"

namespace bg {

/// A playing card, with its upper left corner at 0,0. It is face down until it is shown.
class BJCard final : public Container {
 public:
  BJCard();

  void show(const BJCardState& face);
  /// Shrinks to its middle line, and grows back with the face up.
  void flip(const BJCardState& face);

 private:
  const Ref<Clip> clip_;
};

}  // namespace bg

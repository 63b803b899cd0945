#pragma once

#include "runtime/display/clip.h"
#include "runtime/inject/inject.h"

#include <cstdint>

namespace bg {

/// The doubling cube: its value and which player owns it.
class DoublingCube final : public Container {
 public:
  enum class Side {
    CENTER,  ///< nobody has doubled
    UP,      ///< the opponent owns it
    DOWN,    ///< the player owns it
  };
  using enum Side;
  static constexpr std::int32_t MAX_SCORE = 64;

  DoublingCube();

  /// Value 1, in the centre.
  void init();

  Side getSide() const { return side_; }
  void setSide(Side side);

  std::int32_t getScore() const { return score_; }
  /// While the cube is on the stage, it announces the value on the shared dispatcher.
  void setScore(std::int32_t value);
  /// Has no effect at the highest value.
  void double_();

  /// Whether it is clickable. The board handles the click.
  bool enabled() const { return handCursor(); }
  void setEnabled(bool enabled) { setHandCursor(enabled); }

  void dispose() { removeAll(); }

 private:
  const Ref<Clip> asset_;
  Inject<EventDispatcher> dispatcher_;
  std::int32_t score_ = 1;
  Side side_ = CENTER;
};

}  // namespace bg

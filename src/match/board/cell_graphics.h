#pragma once

#include "app/widgets/sprite_wrapper.h"
#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// One clickable column of the board: a point, a bar or an off tray.
class CellGraphics final : public SpriteWrapper {
 public:
  enum class State { STATE_NORMAL, STATE_HIGHLIGHT, STATE_SELECTED };
  using enum State;

  CellGraphics(const Ref<Clip>& asset, std::int32_t screenCell);

  const std::int32_t col;  ///< the screen cell, 0 to 27, which is the engine's column for White

  void normal();
  /// Makes the cell available. It is lit only when `isVisible`.
  void highlight(bool isVisible = true);
  void select();
  State getState() const { return state_; }
  bool isAvailable() const { return state_ != STATE_NORMAL; }

  /// The place of a piece in the stack, from 0 at its base.
  Ref<DisplayObject> getBox(std::int32_t p) const;

  /// For developers: writes the cell's index on it.
  void testShowLabel();
  void dispose() { removeAll(); }

 private:
  const Ref<Clip> asset_;
  State state_ = STATE_NORMAL;
};

}  // namespace bg

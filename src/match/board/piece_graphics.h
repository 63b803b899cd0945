#pragma once

#include "app/widgets/sprite_wrapper.h"
#include "rules/position/piece.h"
#include "runtime/display/clip.h"

namespace bg {

class CellGraphics;

/// One piece. It takes no pointer input: a press on it reaches the cell below.
class PieceGraphics final : public SpriteWrapper {
 public:
  PieceGraphics(const Ref<Clip>& asset, Ref<Piece> shown);

  const Ref<Piece> piece;

  /// Moves to the engine piece's place in the stack of `cell`, which shows the piece's column.
  void update(const CellGraphics& cell);
  /// Only White pieces that were made during the player's first match can shine.
  void showShining(bool value);

  Text toString() const { return std::to_string(piece->id); }
  void dispose() { removeAll(); }

 private:
  const Ref<Clip> asset_;
  Ref<Clip> shining_;
};

}  // namespace bg

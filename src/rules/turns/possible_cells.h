#pragma once

#include "rules/back_gammon_board.h"
#include "runtime/core/object.h"

#include <unordered_map>

namespace bg {

/// The targets of each source that the board offers now.
class PossibleCells : public Object {
 public:
  explicit PossibleCells(Ref<BackGammonBoard> logic) : logic_(std::move(logic)) {}

  /// Call this while no source is selected.
  void calc();
  /// The targets of a source, then the source itself; null for any other cell.
  VectorCell getPossibleCells(const Ref<Cell>& cell) const;
  void dispose();

 private:
  Ref<BackGammonBoard> logic_;
  std::unordered_map<Ref<Cell>, VectorCell> cells_;
};

}  // namespace bg

/*
 * Manages the stack of pieces in a cell and its text form. addPiece and remove change the stack
 * and the count for the piece's colour together, since sizeOfColor reads only the counts.
 */
#include "rules/position/cell.h"

#include "rules/runtime_exception.h"

#include <algorithm>

namespace bg {

Ref<Piece> Cell::peekColor(PlayerColor color) const {
  const auto found = std::find_if(pieces_.begin(), pieces_.end(),
                                  [&](const Ref<Piece>& piece) { return piece->color == color; });
  // The search runs from the bottom, so this can differ from the piece that peek returns.
  return found == pieces_.end() ? nullptr : *found;
}

std::int32_t Cell::positionOfPiece(const Ref<Piece>& piece) const {
  const auto found = std::find(pieces_.begin(), pieces_.end(), piece);
  if (found == pieces_.end()) {
    throw RuntimeException("Cell=" + position.toString() + " pieces=" + content());
  }
  return static_cast<std::int32_t>(found - pieces_.begin());
}

std::string Cell::content() const {
  if (isEmpty()) return "";
  if (size() == 1) return peek()->toString();
  return color().shortName() + "-" + std::to_string(size());
}

void Cell::addPiece(Ref<Piece> piece) {
  // The colour must be read before the next line moves the reference away.
  ++colorSize_[piece->color.toNumber()];
  pieces_.push_back(std::move(piece));
}

void Cell::remove(const Ref<Piece>& piece) {
  // For a piece that is not in this cell, positionOfPiece throws before the stack or the count
  // changes.
  pieces_.erase(pieces_.begin() + positionOfPiece(piece));
  --colorSize_[piece->color.toNumber()];
}

std::string toString(const Ref<Cell>& cell) {
  return cell ? cell->toString() : "null";
}

std::string toString(const VectorCell& cells) {
  // A null list reads "null", while an empty one gives an empty text.
  if (cells.isNull()) return "null";
  std::string text;
  for (const Ref<Cell>& cell : cells) text += (text.empty() ? "" : ", ") + toString(cell);
  return text;
}

}  // namespace bg

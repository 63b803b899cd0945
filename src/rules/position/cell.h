#pragma once

#include "rules/position/piece.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace bg {

/// A place on the grid of a board. In backgammon the row is 0, and the column is an address that
/// both players share: 0 Black's tray, 1 White's bar, 2 to 25 the points, 26 Black's bar, 27
/// White's tray.
struct Position {
  std::int32_t row = 0;
  std::int32_t col = 0;

  std::string toString() const {
    return "[" + std::to_string(row) + "," + std::to_string(col) + "]";
  }
  friend bool operator==(const Position&, const Position&) = default;
};

/// A cell of the board with its stack of pieces.
class Cell : public Object {
 public:
  explicit Cell(Position position) : position(position) {}

  const Position position;

  std::int32_t size() const { return static_cast<std::int32_t>(pieces_.size()); }
  bool isEmpty() const { return pieces_.empty(); }
  std::int32_t sizeOfColor(PlayerColor color) const { return colorSize_.at(color.toNumber()); }
  bool isColor(PlayerColor color) const { return sizeOfColor(color) > 0; }

  /// The top piece and its colour; null when the cell is empty.
  Ref<Piece> peek() const { return isEmpty() ? nullptr : pieces_.back(); }
  PlayerColor color() const { return isEmpty() ? PlayerColor() : pieces_.back()->color; }
  /// The lowest piece of a colour, or null.
  Ref<Piece> peekColor(PlayerColor color) const;
  /// The index of a piece in the stack, 0 for the lowest.
  std::int32_t positionOfPiece(const Ref<Piece>& piece) const;

  /// The content as text: "", "W-" or "W-5".
  std::string content() const;
  std::string toString() const { return "<" + position.toString() + ":" + content() + ">"; }

 private:
  friend class Piece;
  void addPiece(Ref<Piece> piece);
  void remove(const Ref<Piece>& piece);

  std::vector<Ref<Piece>> pieces_;  // the lowest first
  std::array<std::int32_t, PlayerColor::COLOR_NUM> colorSize_{};
};

using VectorCell = List<Ref<Cell>>;

std::string toString(const Ref<Cell>& cell);
std::string toString(const VectorCell& cells);

}  // namespace bg

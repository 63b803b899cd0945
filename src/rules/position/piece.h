#pragma once

#include "rules/position/player_color.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string>

namespace bg {

class Cell;

/// A piece of one colour, owned by its board; it is on one cell or on none.
class Piece : public Object {
 public:
  Piece(PlayerColor color, std::int32_t id, std::string kind = "")
      : color(color), id(id), kind(std::move(kind)) {}

  const PlayerColor color;
  const std::int32_t id;  ///< its index among all pieces of the board
  const std::string kind;

  bool isWhite() const { return color.isWhite(); }
  bool isBlack() const { return color.isBlack(); }
  /// Null while the piece is not on the board.
  Ref<Cell> getCell() const { return cell_.lock(); }
  std::string toString() const { return color.shortName() + "-" + kind; }

  /// Puts the piece on top of a cell; null takes it off the board. Moves within a turn use an
  /// Action instead.
  void moveToWithoutRecord(const Ref<Cell>& target);

 private:
  Weak<Cell> cell_;
};

using VectorPiece = List<Ref<Piece>>;

}  // namespace bg

#include "match/board/piece_graphics.h"

#include "config/static_config.h"
#include "match/board/cell_graphics.h"
#include "rules/position/cell.h"
#include "runtime/art/art.h"
#include "runtime/display/text/text_field.h"

#include <cmath>

namespace bg {

namespace {

constexpr std::int32_t OPPONENTS_TRAY = 0;
constexpr std::int32_t OWN_TRAY = 27;
constexpr std::int32_t SLOTS_ON_POINT = 5;

/// The piece's place in the cell's coordinates. A tall stack is squeezed between the first and the
/// last slot.
Point placeInStack(const CellGraphics& cell, std::int32_t index, std::int32_t count) {
  const bool isTray = cell.col == OPPONENTS_TRAY || cell.col == OWN_TRAY;
  if (count <= SLOTS_ON_POINT || isTray) return cell.getBox(index)->place();
  const Point base = cell.getBox(0)->place();
  const double height = cell.getBox(SLOTS_ON_POINT - 1)->y() - base.y;
  return {base.x, base.y + index * height / (count - 1)};
}

const char* frameIn(const CellGraphics& cell) {
  if (cell.col == OWN_TRAY) return "vertical bottom";
  return cell.col == OPPONENTS_TRAY ? "vertical top" : "normal";
}

/// Cuts the fraction. The margin keeps a whole number that was summed from fractions whole.
double cut(double coordinate) {
  return std::trunc(coordinate + std::copysign(1e-6, coordinate));
}

}  // namespace

PieceGraphics::PieceGraphics(const Ref<Clip>& asset, Ref<Piece> shown)
    : SpriteWrapper(asset), piece(std::move(shown)), asset_(asset) {
  setPointerEnabled(false);
  setChildrenEnabled(false);
  if (const auto label = asset->child<TextField>("label")) {
    label->setText(toString());
    label->setVisible(false);
  }
  if (piece->isWhite() && StaticConfig->isUserFirstMatch()) {
    shining_ = Art::create("piece_shining");
    shining_->moveTo(1, 2);
    asset->add(shining_);
    showShining(false);
  }
}

void PieceGraphics::update(const CellGraphics& cell) {
  const Ref<Cell> stack = piece->getCell();
  const Point inCell = placeInStack(cell, stack->positionOfPiece(piece), stack->size());
  const Point onBoard = cell.parent()->matrix() * (cell.matrix() * inCell);
  moveTo(cut(onBoard.x), cut(onBoard.y));
  asset_->stopAt(frameIn(cell));
}

void PieceGraphics::showShining(bool value) {
  if (!shining_) return;
  shining_->setVisible(value);
  // A hidden clip that plays would keep the frames running.
  value ? shining_->play() : shining_->stop();
}

}  // namespace bg

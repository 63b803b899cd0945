/*
 * Keeps a cell's state apart from the frame it shows, because an available cell may be drawn as a
 * normal one. Input and target searches therefore go by `state_`, not by the art.
 */
#include "match/board/cell_graphics.h"

#include "runtime/display/text/text_field.h"

#include <algorithm>

namespace bg {

CellGraphics::CellGraphics(const Ref<Clip>& asset, std::int32_t screenCell)
    : SpriteWrapper(asset), col(screenCell), asset_(asset) {
  setChildrenEnabled(false);
}

void CellGraphics::normal() {
  asset_->stopAt("normal");
  setHandCursor(false);
  state_ = STATE_NORMAL;
}

void CellGraphics::highlight(bool isVisible) {
  // An unlit cell still gets the hand cursor and counts as available.
  asset_->stopAt(isVisible ? "highlight" : "normal");
  setHandCursor(true);
  state_ = STATE_HIGHLIGHT;
}

void CellGraphics::select() {
  // The hand cursor stays as `normal` or `highlight` left it.
  asset_->stopAt("selected");
  state_ = STATE_SELECTED;
}

Ref<DisplayObject> CellGraphics::getBox(std::int32_t p) const {
  // The art counts its boxes from 1, so the base piece, `p` 0, lies at `Box_X_Y_1`.
  return asset_->child("Box_X_Y_" + std::to_string(p + 1));
}

void CellGraphics::testShowLabel() {
  constexpr Point SIZE{40, 20};
  constexpr double PIECE_RADIUS = 20;  // the label lies beyond the stack's first piece
  constexpr std::int32_t FIRST_NEAR_CELL = 14;
  const auto isLabel = [](const Ref<DisplayObject>& each) { return each.is<TextField>(); };
  if (std::ranges::any_of(children(), isLabel)) return;
  const auto label = make<TextField>(std::to_string(col),
                                     TextFormat{.colour = 0xFFFFFF, .align = TextAlign::Center});
  label->setOutline(TextField::Outline{.width = 3});
  label->setWidth(SIZE.x);
  label->setHeight(SIZE.y);
  label->setPointerEnabled(false);
  // Cells 0 to 13 get the label at y -40, the others at y 20.
  label->moveTo(-SIZE.x / 2, col < FIRST_NEAR_CELL ? -SIZE.y - PIECE_RADIUS : PIECE_RADIUS);
  add(label);
}

}  // namespace bg

/*
 * Turns the engine's position into what the player sees. `setAsset` builds one graphic per piece
 * from the board art, `updatePieces` places them on their cells and sorts their overlap, and
 * `setPossibleCells` marks the cells that input may use. Engine columns and screen cells are
 * converted through `color`, so it must hold the player's colour before either is looked up. The
 * cells exist from construction on, whereas pieces, ground and pip counts need art.
 */
#include "match/board/board_position.h"

#include "app/sounds/sound_manager.h"
#include "match/board/ftue.h"
#include "model/sounds.h"
#include "runtime/art/art.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>

namespace bg {

namespace {

constexpr Point GRID_PLACE{-251, -212};

std::string artName(const Piece& piece) {
  // Art numbers start at 1 and begin again after `NUM_OF_PIECES` ids, so id 0 and id
  // `NUM_OF_PIECES` both give 1.
  const std::int32_t number = piece.id % BackGammonBoard::NUM_OF_PIECES + 1;
  return (piece.isWhite() ? "White_" : "Black_") + std::to_string(number);
}

}  // namespace

BoardPosition::BoardPosition(Ref<BackGammonBoard> logic) : logic_(std::move(logic)) {
  const Ref<Clip> grid = Art::create("grid");
  grid->moveTo(GRID_PLACE);
  gridLayer->add(grid);
  for (std::int32_t col = 0; col < logic_->getCols(); ++col) {
    // The index in `allCells_` must equal the screen cell, since `getCellGraphics` looks cells up
    // by it.
    allCells_.push_back(make<CellGraphics>(grid->child<Clip>("Cell_" + std::to_string(col)), col));
  }
  for (const Ref<Container>& layer : {piecesLayer, dragLayer}) {
    layer->setPointerEnabled(false);
    layer->setChildrenEnabled(false);
  }
}

void BoardPosition::setAsset(const Ref<Container>& art) {
  // Tested before anything is cleared, so refused art leaves the current board whole.
  if (!art->child("White_1")) return;
  for (const Ref<Container>& layer : {artLayer, piecesLayer, dragLayer}) layer->removeAll();
  allPieces_.clear();
  asset_ = art;
  art->moveTo(0, 0);
  artLayer->add(art);
  // The new art takes over the last known screen; `asset_` must be set by now.
  showGround(screen_);
  for (const Ref<Piece>& piece : logic_->getPieces()) {
    // `getPieceGraphics` uses the piece id as an index, so the engine has to list its pieces in id
    // order from 0.
    allPieces_.push_back(make<PieceGraphics>(art->child<Clip>(artName(*piece)), piece));
    piecesLayer->add(allPieces_.back());
  }
}

void BoardPosition::showGround(const Rect& screen) {
  // Kept even when there is no art yet, for `setAsset` to apply later.
  screen_ = screen;
  const Ref<DisplayObject> beside = asset_ ? asset_->child("ground_beside") : nullptr;
  if (!beside) return;
  const Rect room = asset_->contentBounds();
  // If the art spans x -400 to 400, a screen from -450 to 450 shows this ground and one from -380
  // to 380 hides it.
  beside->setVisible(screen.x < room.x || screen.right() > room.right());
  asset_->child("ground_above_and_below")
      ->setVisible(screen.y < room.y || screen.bottom() > room.bottom());
}

const Ref<CellGraphics>& BoardPosition::getCellGraphics(std::int32_t col) const {
  // For Black, engine column 5 gives screen cell 22; for White it stays 5.
  return allCells_.at(static_cast<std::size_t>(color.ithPosition(col)));
}

/// Where two cells overlap, as those beside a bar do, only one may be a target.
Ref<CellGraphics> BoardPosition::targetAt(Point onStage) const {
  const auto found = std::ranges::find_if(allCells_, [&](const Ref<CellGraphics>& cell) {
    return cell->getState() == CellGraphics::STATE_HIGHLIGHT && cell->hits(onStage);
  });
  return found == allCells_.end() ? nullptr : *found;
}

const Ref<Cell>& BoardPosition::getCell(const CellGraphics& cell) const {
  // The same mapping also leads back, as 27 - (27 - c) = c: for Black, screen cell 22 gives column
  // 5.
  return logic_->getCell2(color.ithPosition(cell.col));
}

Ref<PieceGraphics> BoardPosition::getPieceGraphics(const Ref<Piece>& piece) const {
  // A negative id becomes a huge index here and so gives null as well.
  const auto id = static_cast<std::size_t>(piece->id);
  return id < allPieces_.size() ? allPieces_[id] : nullptr;
}

/// Each cell goes straight to its new state, so that an unchanged one is not drawn again.
void BoardPosition::setPossibleCells(const VectorCell& cells) {
  const Ref<const CurrMove> move = logic_->currBgMove();
  const bool isVisible = !FTUE::isGuiding();
  for (const Ref<CellGraphics>& graphics : allCells_) {
    const Ref<Cell>& cell = getCell(*graphics);
    if (cells && cells.contains(cell)) {
      graphics->highlight(isVisible);
    } else {
      graphics->normal();
    }
    // Comes after the highlight, so a source that is also a possible cell ends up selected, and
    // `targetAt` does not return it.
    if (move && move->selectedCell == cell) graphics->select();
  }
}

void BoardPosition::deactivateAllCells() {
  for (const Ref<CellGraphics>& cell : allCells_) cell->normal();
}

void BoardPosition::updatePieces() {
  std::vector<Ref<PieceGraphics>> placed;
  for (const Ref<PieceGraphics>& graphics : allPieces_) {
    const Ref<Cell> cell = graphics->piece->getCell();
    if (!cell || graphics->parent() == dragLayer) continue;
    graphics->update(*getCellGraphics(cell->position.col));
    placed.push_back(graphics);
  }
  // Sorted only after the loop, because the order depends on the new y of the pieces.
  fixPiecesLayers(std::move(placed));
}

/// A lower piece covers a higher one, and the pieces on the bars cover all others.
void BoardPosition::fixPiecesLayers(std::vector<Ref<PieceGraphics>> pieces) {
  std::ranges::stable_sort(pieces, {}, [&](const Ref<PieceGraphics>& graphics) {
    const bool isOnBar = graphics->piece->getCell() == logic_->getBar(graphics->piece->color);
    // Pieces at y 100 and 40 and one on the bar at y -10 are ordered 40, 100, bar; the last is
    // drawn on top.
    return std::pair{isOnBar, graphics->y()};
  });
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    if (piecesLayer->at(i) != pieces[i]) piecesLayer->setIndex(pieces[i], i);
  }
}

void BoardPosition::updatePipCount() {
  if (!asset_) return;
  for (const auto& [name, side] :
       {std::pair{"my_pip_count", color}, std::pair{"op_pip_count", color.oppositeColor()}}) {
    if (const auto field = asset_->child<TextField>(name)) {
      field->setText(std::to_string(logic_->getPlayerScore(side)));
    }
  }
}

void BoardPosition::playPieceSound() {
  SoundManager::instance()->playSoundSfx(Sounds::pieceSound());
}

void BoardPosition::dispose() {
  for (const Ref<PieceGraphics>& piece : allPieces_) piece->dispose();
  for (const Ref<CellGraphics>& cell : allCells_) cell->dispose();
  allPieces_.clear();
  // From here on `showGround` and `updatePipCount` have no effect.
  asset_ = nullptr;
  for (const auto& layer : {artLayer, gridLayer, piecesLayer, dragLayer}) layer->removeAll();
}

}  // namespace bg

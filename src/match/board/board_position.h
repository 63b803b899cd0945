#pragma once

#include "match/board/cell_graphics.h"
#include "match/board/piece_graphics.h"
#include "rules/back_gammon_board.h"

#include <vector>

namespace bg {

/// Shows the engine's position from the player's side: the board art, the cells with their
/// highlights, the pieces and the pip counts.
///
/// The grid is drawn as White sees it. For Black, engine column c shows at screen cell 27 - c.
class BoardPosition final : public Object {
 public:
  explicit BoardPosition(Ref<BackGammonBoard> logic);

  const Ref<Container> artLayer = make<Container>();
  const Ref<Container> gridLayer = make<Container>();
  const Ref<Container> piecesLayer = make<Container>();
  const Ref<Container> dragLayer = make<Container>();
  PlayerColor color = PlayerColor::White;  ///< the player's

  void setAsset(const Ref<Container>& art);
  const Ref<Container>& getAsset() const { return asset_; }
  /// Shows the ground around the board as far as the screen reaches, which is given in the board's
  /// units. Most screens show nothing of it, and drawing it takes time.
  void showGround(const Rect& screen);

  const Ref<CellGraphics>& getCellGraphics(std::int32_t col) const;
  /// The highlighted cell at a place on the stage, whatever lies over it, such as dice that take
  /// taps; null for none.
  Ref<CellGraphics> targetAt(Point onStage) const;
  /// The engine's cell that a cell of the screen shows.
  const Ref<Cell>& getCell(const CellGraphics& cell) const;
  /// Null until there is board art.
  Ref<PieceGraphics> getPieceGraphics(const Ref<Piece>& piece) const;
  const std::vector<Ref<PieceGraphics>>& allPieces() const { return allPieces_; }

  /// Highlights these cells and no others, and marks the engine's selected source.
  void setPossibleCells(const VectorCell& cells);
  void deactivateAllCells();

  /// Puts every piece where the engine has it, except for the one on the drag layer.
  void updatePieces();
  void updatePipCount();
  /// Plays the location's sound of a piece that is put down.
  static void playPieceSound();

  void dispose();

 private:
  void fixPiecesLayers(std::vector<Ref<PieceGraphics>> pieces);

  const Ref<BackGammonBoard> logic_;
  Ref<Container> asset_;
  Rect screen_;
  std::vector<Ref<CellGraphics>> allCells_;    // by screen cell
  std::vector<Ref<PieceGraphics>> allPieces_;  // by the engine's piece id
};

}  // namespace bg

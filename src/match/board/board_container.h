#pragma once

#include "app/widgets/button.h"
#include "match/board/doubling_cube.h"
#include "rules/board_analyzer.h"

#include <cstdint>

namespace bg {

class BoardButtons;
class InGameBetting;
class BoardDice;
class BoardPosition;
class CellGraphics;
class MoveInput;
class MoveReplay;
class PieceGraphics;

/// The interactive board of a match. It shows the engine's position from the player's side and
/// turns the player's input into choices on the engine's open turn. The match controller drives it
/// and listens for:
///
/// - `MoveEvent::FINISHED`: the player has completed a turn;
/// - `MOVE_PIECE`: a piece was put down and the turn goes on;
/// - `RollDiceEvent::ROLL`: the dice are to be rolled;
/// - `DoubleEvent::DOUBLE`: the player offers a double;
/// - `DoubleEvent::HIDE_BUTTON`: the board has hidden its buttons.
///
/// Column numbers are always the engine's; positions are in board units.
class BoardContainer final : public Container {
 public:
  static constexpr const char* MOVE_PIECE = "MovePiece";  ///< a plain Event

  /// The middle of the right half: the reference point of Roll, the cups and the board effects.
  static constexpr double BOARD_CENTER_X = 134;
  static constexpr double BOARD_CENTER_Y = 7;

  BoardContainer(Ref<BackGammonBoard> logic, Ref<BoardAnalyzer> boardAnalyzer);
  ~BoardContainer() override;

  // Setting up a match.

  /// Installs a location's board art. Art without pieces is ignored.
  void setAsset(const Ref<Container>& art);
  Ref<Container> getAsset() const;
  /// Puts the board in play, with its dice and buttons hidden.
  void reset();
  /// Shows or hides the pieces, the cube and the buttons.
  void showBoard(bool shown);
  void setColor(bool isWhite);
  bool isWhite() const;
  /// Starts the engine from the match's seed.
  void load(std::int32_t seed);
  /// Shows the ground around the board as far as the screen reaches, in the board's units.
  void showGround(const Rect& screen);

  // A turn.

  /// Opens the engine's next turn.
  void newMove();
  /// Roll shows on the player's turn `withRoll`.
  void setTurn(bool isMyTurn, bool withRoll, const Ref<InGameBetting>& inGameBetting = nullptr);
  /// Asks for an automatic roll: as a click on Roll, but `isButtonClicked` is false.
  void onClickRoll();
  /// Plays the roll of the side on turn, and calls back when the dice have stopped.
  void rollDice(const Callback<>& onComplete);
  void showPossibleCells();
  void deactivateAllCells();
  /// Shows which of the player's dice are still to be used.
  void updateDiceRings();
  void clearDiceRings();
  /// Replays a turn step by step and commits it.
  void movePieces(const List<std::int32_t>& pMoves, const Callback<>& onComplete);
  void updatePipCount();

  // Doubling.

  void setDoublingCube(DoublingCube::Side side, std::int32_t value);
  /// Decides anew whether the player may double, and shows or hides Double.
  void updateDoubleCube();
  bool canDouble() const { return canDouble_; }
  /// Whether the stake may still grow.
  void setEnableBets(bool enableBets);
  const Ref<DoublingCube>& doublingCube() const { return doublingCube_; }

  // The end of a match.

  /// Takes the board out of play. The position stays visible.
  void disableBoard();
  /// `disableBoard`, and stops the board's timers and tweens.
  void finish();
  void dispose();

  // Items. Dice and cups are installed at the start of the next roll.

  /// Takes the item id of dice or of a cup that shows at a roll, and whether it is the player's.
  void setOnItemUsed(const Callback<std::int32_t, bool>& onItemUsed);
  void addMascots(const Ref<DisplayObject>& mine, const Ref<DisplayObject>& opponents);
  void addBlesses(const Ref<DisplayObject>& mine, const Ref<DisplayObject>& opponents);
  void setMyDice(const Ref<Clip>& art, std::int32_t id);
  void setOpDice(const Ref<Clip>& art, std::int32_t id);
  void removeMyDice();
  void removeOpDice();
  void setMyCup(const Ref<Clip>& art, std::int32_t id);
  void setOpCup(const Ref<Clip>& art, std::int32_t id);
  void removeMyCup();
  void removeOpCup();
  void showDices(bool shown);

  // For tips, side bets and reports.

  const Ref<Button>& rollBtn() const;
  const Ref<Button>& doubleBtn() const;
  /// Switches the shine that marks the player's pieces in the first match.
  void highlightPieces(bool on);
  /// The pieces on the bars.
  std::int32_t getMyTotalCapturedPieces() const;
  std::int32_t getOpponentTotalCapturedPieces() const;
  /// The pieces in the off trays.
  std::int32_t getMyCollectedPieces() const;
  std::int32_t getOpponentCollectedPieces() const;

  const Ref<BackGammonBoard>& logic() const { return logic_; }
  bool isMyTurn() const { return isMyTurn_; }
  /// True from `reset` until `disableBoard`.
  bool isInProgress() const { return isInProgress_; }
  /// Whether the player's dice lie and the board waits for the player's moves.
  bool takesMoves() const;
  Ref<CellGraphics> getCellGraphics(std::int32_t col) const;
  Ref<PieceGraphics> getPieceGraphics(const Ref<Piece>& piece) const;

 private:
  void requestRoll(bool isButtonClicked);
  void hideRollAndDouble();
  void onDiceStopped();
  void offerDouble();

  const Ref<BackGammonBoard> logic_;
  const Ref<BoardPosition> position_;
  const Ref<DoublingCube> doublingCube_;
  const Ref<BoardDice> dice_;
  const Ref<Container> mascots_;
  const Ref<BoardButtons> buttons_;
  const Ref<MoveReplay> replay_;
  Ref<MoveInput> input_;

  Callback<> onRollComplete_;
  bool isMyTurn_ = false;
  bool isInProgress_ = false;
  bool isRollStarted_ = false;  // from then on it is too late to double
  bool isDiceRolled_ = false;
  bool canDouble_ = false;
  bool enableBets_ = false;
};

}  // namespace bg

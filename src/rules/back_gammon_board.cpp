/*
 * Adds the rules of backgammon to Board, on a single row of 28 columns. A turn opens with a roll
 * that creates currBgMove_; after that, chosen cells alternate between source and target, and
 * walk() moves the piece and uses up dice. Side and Turn count places as seen from one colour,
 * while cells have fixed columns, so positions are converted with ithPosition() on the way in and
 * out.
 */
#include "rules/back_gammon_board.h"

#include "rules/runtime_exception.h"
#include "runtime/core/per_world.h"

#include <optional>

namespace bg {

namespace {

const PerWorld<std::optional<Opening>> customOpening{};

constexpr std::int32_t FIRST_MATCH_ROLL = 30;  // 6-1

}  // namespace

BackGammonBoard::BackGammonBoard(OpeningType openingType, std::function<bool()> isUserFirstMatch)
    : Board(1, COLS), openingType_(openingType), isUserFirstMatch_(std::move(isUserFirstMatch)) {
  for (const PlayerColor color : PlayerColor::COLORS) {
    for (std::int32_t i = 0; i < NUM_OF_PIECES; ++i) createPiece(color);
  }
}

void BackGammonBoard::setCustomOpen(const BoardState& state) {
  *customOpening = Opening::custom(state);
}

const Ref<Cell>& BackGammonBoard::getBar(PlayerColor color) const {
  return getCell2(color.ithPosition(Side::BAR));
}

const Ref<Cell>& BackGammonBoard::getOut(PlayerColor color) const {
  return getCell2(color.ithPosition(Side::TRAY));
}

bool BackGammonBoard::isNormalCell(const Ref<Cell>& cell) {
  // Of the columns 0 to 27, this leaves out the two at either end.
  return cell->position.col >= 2 && cell->position.col <= 25;
}

bool BackGammonBoard::canMoveFromBar(PlayerColor color) const {
  const Side side(*this, color);
  // The null test comes first, because Turn needs the dice of an open turn.
  return currBgMove_ && side.count(Side::BAR) > 0 &&
         !Turn(side, *currBgMove_).findMoves(Side::BAR).empty();
}

std::int32_t BackGammonBoard::getPlayerScore(PlayerColor color) const {
  return Side(*this, color).pipCount();
}

bool BackGammonBoard::isSeedCurrentlyNeeded() const {
  const PlayerColor color = getCurrColor();
  // A player with a piece on the bar that cannot enter does not roll, and Board then skips the
  // turn.
  return getBar(color)->isEmpty() || Side(*this, color).canEnter();
}

void BackGammonBoard::resetBoard_override() {
  const VectorPiece pieces = getPieces();
  auto piece = pieces.begin();
  // Pieces are handed out in order, white's stacks first, so white's counts must add up to
  // NUM_OF_PIECES for black's stacks to get black pieces.
  for (const auto* stacks : {&opening().white, &opening().black}) {
    for (const auto& [count, column] : *stacks) {
      for (std::int32_t i = 0; i < count; ++i) (*piece++)->moveToWithoutRecord(getCell2(column));
    }
  }
}

void BackGammonBoard::doEntireMove_override(const UserMove& userMove) {
  const std::string moveSize = std::to_string(userMove.size());
  if (userMove.size() % 2 != 0) {
    throw RuntimeException("doEntireMove_override moveSize even , moveSize=" + moveSize);
  }
  // This call also rolls the dice and sets currBgMove_, which walk() needs below.
  if (newMove_override().empty()) {
    throw RuntimeException("doEntireMove_override moveSize must be zero!" + moveSize);
  }
  // Cells come in pairs of source and target: columns 7, 5, 5, 2 are two moves, from 7 to 5 and
  // from 5 to 2.
  for (std::int32_t i = 0; i < userMove.size(); i += 2) {
    const Ref<Cell>& target = userMove.chosenCell(i + 1);
    walk(userMove.chosenCell(i), target);
    completePartMove(target, VectorCell::make());
    const bool isLast = i + 2 == userMove.size();
    // The dice must run out exactly at the last pair. A turn that stops early or goes on too long
    // is refused.
    if (availableMoves().empty() != isLast) {
      throw RuntimeException(
          "doEntireMove_override in the moves before the last there are always available moves "
          "left");
    }
  }
}

VectorCell BackGammonBoard::newMove_override() {
  if (!isSeedCurrentlyNeeded()) return VectorCell::make();
  const Dices dices(rollValue());
  currBgMove_ = make<CurrMove>(Side(*this, getCurrColor()), dices);
  return availableMoves();
}

VectorCell BackGammonBoard::chooseCell_override(const Ref<Cell>& cell) {
  // Taking the selection out also clears it, so the next call chooses a source again.
  const Ref<Cell> source = std::exchange(currBgMove_->selectedCell, nullptr);
  if (!source) {
    currBgMove_->selectedCell = cell;
    VectorCell targets = toCells(turn().findMoves(placeOf(cell)));
    // The source is offered too: choosing it again drops the selection without a move.
    targets.add(cell);
    return targets;
  }
  if (source != cell) walk(source, cell);
  return availableMoves();
}

GameResult BackGammonBoard::getGameResult_override() const {
  for (const PlayerColor winner : PlayerColor::COLORS) {
    if (getOut(winner)->size() < NUM_OF_PIECES) continue;
    const PlayerColor loser = winner.oppositeColor();
    // A loser with a piece in the tray loses 1. Otherwise the farthest piece decides: at distance
    // 20 the win counts 3, at 12 it counts 2.
    if (!getOut(loser)->isEmpty()) return GameResult::win(winner, 1);
    // From the winner's home and from the bar it is at least 19 to the tray.
    return GameResult::win(winner, getMaxBearOff(loser) >= 19 ? 3 : 2);
  }
  return GameResult::inProgress();
}

std::int32_t BackGammonBoard::rollValue() {
  // The random value is drawn even when a fixed roll replaces it. The first-match roll goes before
  // the opening's, and that before the random one.
  const std::int32_t value = getRandomSeed();
  if (currMoveNum() == 0 && isUserFirstMatch_ && isUserFirstMatch_()) return FIRST_MATCH_ROLL;
  return opening().roll.value_or(value);
}

const Opening& BackGammonBoard::opening() const {
  if (openingType_ != OpeningType::Custom) return Opening::fixed(openingType_);
  if (!customOpening->has_value()) throw RuntimeException("No custom opening is set");
  return **customOpening;
}

void BackGammonBoard::walk(const Ref<Cell>& source, const Ref<Cell>& target) {
  const PlayerColor color = getCurrColor();
  Turn turn = this->turn();
  Ref<Cell> cell = source;
  while (cell != target) {
    const std::int32_t next = turn.step(placeOf(cell), placeOf(target));
    const Ref<Cell>& nextCell = getCell2(color.ithPosition(next));
    // A single opposing piece is hit on each cell passed, not just on the target, and leaves
    // before the own piece arrives.
    if (nextCell->size() == 1 && nextCell->color() != color) {
      movePiece(nextCell->peek(), getBar(color.oppositeColor()));
    }
    movePiece(cell->peek(), nextCell);
    cell = nextCell;
  }
  // Turn used up the dice in its own copy, so they are written back for the next availableMoves().
  TurnDice& dice = *currBgMove_;
  dice = turn.dice;
}

std::int32_t BackGammonBoard::placeOf(const Ref<Cell>& cell) const {
  return getCurrColor().ithPosition(cell->position.col);
}

VectorCell BackGammonBoard::availableMoves() const {
  return toCells(turn().availableMoves());
}

VectorCell BackGammonBoard::toCells(const std::vector<std::int32_t>& places) const {
  std::vector<Ref<Cell>> cells;
  cells.reserve(places.size() + 1);
  for (const std::int32_t place : places) {
    cells.push_back(getCell2(getCurrColor().ithPosition(place)));
  }
  return VectorCell(std::move(cells));
}

}  // namespace bg

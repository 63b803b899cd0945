/*
 * Joins the parts of the match board, namely position, dice, doubling cube, buttons, replay and
 * input, and keeps the flags that decide what the player may do. In a turn, setTurn clears the
 * roll flags, a press on Roll only dispatches an event, rollDice plays the roll, and onDiceStopped
 * opens the way for moves. Doubling is possible only before the roll starts. disableBoard closes
 * the board to play, finish also stops what still runs, and dispose takes the board apart.
 */
#include "match/board/board_container.h"

#include "bonuses/side_bets/in_game_betting.h"
#include "config/locations/tournament_location.h"
#include "match/board/board_buttons.h"
#include "match/board/board_dice.h"
#include "match/board/board_position.h"
#include "match/board/move_input.h"
#include "match/board/move_replay.h"
#include "match/board/roll_dice_event.h"
#include "match/doubling/double_event.h"
#include "runtime/input/input.h"

#include <utility>

namespace bg {

BoardContainer::BoardContainer(Ref<BackGammonBoard> logic, Ref<BoardAnalyzer> boardAnalyzer)
    : logic_(std::move(logic)),
      position_(make<BoardPosition>(logic_)),
      doublingCube_(make<DoublingCube>()),
      dice_(make<BoardDice>()),
      mascots_(make<Container>()),
      buttons_(make<BoardButtons>()),
      replay_(make<MoveReplay>(logic_, position_)),
      input_(make<MoveInput>(*this, std::move(boardAnalyzer), position_, buttons_)) {
  setName("game.board");
  // Listed from back to front: cups cover the dice and mascots, a dragged piece passes over all of
  // these, and the buttons stay on top.
  const Ref<Container> layers[] = {
      position_->artLayer, position_->gridLayer, position_->piecesLayer,
      doublingCube_,       dice_->diceLayer,     mascots_,
      dice_->cupsLayer,    position_->dragLayer, buttons_};
  for (const Ref<Container>& layer : layers) add(layer);
  doublingCube_->listen(PointerEvent::CLICK, {this, &BoardContainer::offerDouble});
  doubleBtn()->listen(PointerEvent::CLICK, {this, &BoardContainer::offerDouble});
  rollBtn()->listen(PointerEvent::CLICK, {this, [this] { requestRoll(true); }});
}

BoardContainer::~BoardContainer() = default;

// Setting up a match.

void BoardContainer::setAsset(const Ref<Container>& art) {
  // A drag must not outlive the art or position it began on, so load, newMove, setTurn and
  // movePieces begin in the same way.
  input_->cancelDrag();
  position_->setAsset(art);
}

Ref<Container> BoardContainer::getAsset() const {
  return position_->getAsset();
}

void BoardContainer::showGround(const Rect& screen) {
  position_->showGround(screen);
}

// Opens the board again after disableBoard. Whose turn it is and the player's colour stay as they
// were until setTurn and setColor.
void BoardContainer::reset() {
  isInProgress_ = true;
  isRollStarted_ = isDiceRolled_ = false;
  replay_->stop();
  dice_->reset();
  hideRollAndDouble();
  dispatch(DoubleEvent(DoubleEvent::HIDE_BUTTON));
}

// Leaves the dice alone, which showDices switches separately.
void BoardContainer::showBoard(bool shown) {
  position_->piecesLayer->setVisible(shown);
  doublingCube_->setVisible(shown);
  buttons_->setVisible(shown);
}

void BoardContainer::setColor(bool isWhite) {
  position_->color = BoardAnalyzer::getPlayerColor(isWhite);
  dice_->setColor(isWhite);
}

bool BoardContainer::isWhite() const {
  return position_->color.isWhite();
}

void BoardContainer::load(std::int32_t seed) {
  input_->cancelDrag();
  logic_->load(seed);
  doublingCube_->init();
}

// A turn.

void BoardContainer::newMove() {
  input_->cancelDrag();
  logic_->newMove();
  deactivateAllCells();
  // The pieces must match the logic's new move before the possible cells are worked out for them.
  position_->updatePieces();
  input_->calcPossibleCells();
}

void BoardContainer::setTurn(bool isMyTurn, bool withRoll,
                             const Ref<InGameBetting>& inGameBetting) {
  input_->cancelDrag();
  isMyTurn_ = isMyTurn;
  isRollStarted_ = isDiceRolled_ = false;
  rollBtn()->setVisible(isMyTurn && withRoll);
  if (rollBtn()->visible()) Input::current().forgetClick();
  buttons_->undoBtn->setVisible(false);
  if (buttons_->doneBtn) buttons_->doneBtn->setEnabled(true);
  // The lucky button goes with a visible Roll button, so it is not offered in the opponent's turn,
  // nor at a tournament location. Null means that there is no betting.
  if (inGameBetting && inGameBetting->isEventActive() && rollBtn()->visible() &&
      !Level::locations->currentLevel.is<TournamentLocation>()) {
    inGameBetting->showLuckyButton(true);
  }
  // Only the side whose turn begins loses its dice; the other side's last roll may stay in view.
  dice_->side(isMyTurn).dice->setVisible(false);
}

void BoardContainer::onClickRoll() {
  requestRoll(false);
}

void BoardContainer::requestRoll(bool isButtonClicked) {
  // Set before the dice move, so that an update of the cube in the meantime cannot offer doubling
  // again.
  isRollStarted_ = true;
  hideRollAndDouble();
  dispatch(RollDiceEvent(RollDiceEvent::ROLL, isButtonClicked));
}

void BoardContainer::hideRollAndDouble() {
  rollBtn()->setVisible(false);
  doubleBtn()->setVisible(false);
  doublingCube_->setEnabled(false);
}

void BoardContainer::rollDice(const Callback<>& onComplete) {
  // Set here too, because a roll can begin without requestRoll, as when Roll was not shown.
  isRollStarted_ = true;
  onRollComplete_ = onComplete;
  dice_->roll(isMyTurn_, logic_->currBgMove(), {this, &BoardContainer::onDiceStopped});
}

void BoardContainer::onDiceStopped() {
  isDiceRolled_ = true;
  // The match may have ended while the dice were rolling, after disableBoard had cleared the
  // rings.
  if (!isInProgress_) clearDiceRings();
  // The stored callback is emptied before it runs, so one that starts another roll can store its
  // own without losing it.
  std::exchange(onRollComplete_, {})();
}

// Moves wait until the dice have stopped and no replay is running, and the logic must have a
// current move.
bool BoardContainer::takesMoves() const {
  return isInProgress_ && isMyTurn_ && isDiceRolled_ && !replay_->isActive() &&
         logic_->getCurrentMove();
}

void BoardContainer::showPossibleCells() {
  if (isMyTurn_ && isInProgress_) position_->setPossibleCells(logic_->getPossibleCells());
}

void BoardContainer::deactivateAllCells() {
  position_->deactivateAllCells();
}

void BoardContainer::updateDiceRings() {
  // Rings mark only the player's own dice, so in the opponent's turn this changes nothing.
  if (isMyTurn_) dice_->mine.dice->setRings(logic_->currBgMove());
}

void BoardContainer::clearDiceRings() {
  dice_->mine.dice->setRings(nullptr);
}

void BoardContainer::movePieces(const List<std::int32_t>& pMoves, const Callback<>& onComplete) {
  input_->cancelDrag();
  replay_->start(pMoves, onComplete);
}

void BoardContainer::updatePipCount() {
  position_->updatePipCount();
}

// Doubling.

void BoardContainer::setDoublingCube(DoublingCube::Side side, std::int32_t value) {
  doublingCube_->setScore(value);
  doublingCube_->setSide(side);
  // A cube on the lower side is the player's own, which puts Double at height 201 instead of 56.
  buttons_->placeDouble(side == DoublingCube::DOWN);
  updateDoubleCube();
}

void BoardContainer::updateDoubleCube() {
  // Doubling needs a running match, the player's turn before the roll, bets enabled and at least
  // one move made in the match. The cube must be below its highest score and not on the opponent's
  // side. Every setter that affects this has to call here again, as setEnableBets does.
  canDouble_ = isInProgress_ && isMyTurn_ && doublingCube_->getSide() != DoublingCube::UP &&
               doublingCube_->getScore() != DoublingCube::MAX_SCORE && !isRollStarted_ &&
               enableBets_ && logic_->getTotalMovesMade() > 0;
  doubleBtn()->setVisible(canDouble_);
  doublingCube_->setEnabled(canDouble_);
  // Half transparent means that bets are off. A cube that is merely unavailable for now keeps its
  // full opacity.
  doublingCube_->setAlpha(enableBets_ ? 1 : 0.5);
}

void BoardContainer::setEnableBets(bool enableBets) {
  enableBets_ = enableBets;
  updateDoubleCube();
}

void BoardContainer::offerDouble() {
  // Both tests are needed: hideRollAndDouble disables the cube but leaves canDouble_ as it was.
  // Clearing canDouble_ below keeps a second click from offering twice.
  if (!canDouble_ || !doublingCube_->enabled()) return;
  canDouble_ = false;
  hideRollAndDouble();
  // Runs before the event is made, so that the event carries the score that double_ leaves.
  doublingCube_->double_();
  dispatch(DoubleEvent(DoubleEvent::DOUBLE, doublingCube_->getScore()));
}

// The end of a match.

void BoardContainer::disableBoard() {
  // Comes first, so that takesMoves and updateDoubleCube refuse from here on. A roll or replay
  // under way still goes on; finish is what stops the replay.
  isInProgress_ = false;
  input_->cancelDrag();
  deactivateAllCells();
  buttons_->hideAll();
  doublingCube_->setEnabled(false);
  clearDiceRings();
  dispatch(DoubleEvent(DoubleEvent::HIDE_BUTTON));
}

void BoardContainer::finish() {
  disableBoard();
  dice_->stopCupSound();
  replay_->stop();
  buttons_->stopCountdown();
}

void BoardContainer::dispose() {
  // An empty input_ marks a board already disposed of, so a second call does nothing. Methods that
  // cancel a drag need input_ and must not be called afterwards.
  if (!input_) return;
  isInProgress_ = isMyTurn_ = false;
  // The replay works on the position, so it stops before that is disposed of.
  replay_->stop();
  std::exchange(input_, nullptr)->dispose();
  buttons_->dispose();
  dice_->dispose();
  doublingCube_->dispose();
  position_->dispose();
  mascots_->removeAll();
  removeAll();
}

// Items.

void BoardContainer::setOnItemUsed(const Callback<std::int32_t, bool>& onItemUsed) {
  dice_->onItemUsed = onItemUsed;
}

void BoardContainer::addMascots(const Ref<DisplayObject>& mine,
                                const Ref<DisplayObject>& opponents) {
  mascots_->add(mine);
  mascots_->add(opponents);
}

void BoardContainer::addBlesses(const Ref<DisplayObject>& mine,
                                const Ref<DisplayObject>& opponents) {
  // Blesses share the mascots' layer, so they too lie above the dice and below the cups.
  addMascots(mine, opponents);
}

void BoardContainer::setMyDice(const Ref<Clip>& art, std::int32_t id) {
  dice_->mine.setDice(art, id);
}

void BoardContainer::setOpDice(const Ref<Clip>& art, std::int32_t id) {
  dice_->opponents.setDice(art, id);
}

void BoardContainer::removeMyDice() {
  dice_->mine.setStandardDice();
}

void BoardContainer::removeOpDice() {
  dice_->opponents.setStandardDice();
}

void BoardContainer::setMyCup(const Ref<Clip>& art, std::int32_t id) {
  dice_->mine.setCup(art, id);
}

void BoardContainer::setOpCup(const Ref<Clip>& art, std::int32_t id) {
  dice_->opponents.setCup(art, id);
}

void BoardContainer::removeMyCup() {
  // A cup is taken away by setting no art with the id for no item, whereas dice go back to the
  // standard set.
  setMyCup(nullptr, BoardDice::NO_ITEM);
}

void BoardContainer::removeOpCup() {
  setOpCup(nullptr, BoardDice::NO_ITEM);
}

void BoardContainer::showDices(bool shown) {
  dice_->diceLayer->setVisible(shown);
}

// For tips, side bets and reports.

const Ref<Button>& BoardContainer::rollBtn() const {
  return buttons_->rollBtn;
}

const Ref<Button>& BoardContainer::doubleBtn() const {
  return buttons_->doubleBtn;
}

void BoardContainer::highlightPieces(bool on) {
  for (const Ref<PieceGraphics>& piece : position_->allPieces()) piece->showShining(on);
}

std::int32_t BoardContainer::getMyTotalCapturedPieces() const {
  // Counts the player's own pieces on the bar, those the opponent has hit, not the ones the player
  // has captured.
  return logic_->getBar(position_->color)->size();
}

std::int32_t BoardContainer::getOpponentTotalCapturedPieces() const {
  return logic_->getBar(position_->color.oppositeColor())->size();
}

std::int32_t BoardContainer::getMyCollectedPieces() const {
  return logic_->getOut(position_->color)->size();
}

std::int32_t BoardContainer::getOpponentCollectedPieces() const {
  return logic_->getOut(position_->color.oppositeColor())->size();
}

Ref<CellGraphics> BoardContainer::getCellGraphics(std::int32_t col) const {
  return position_->getCellGraphics(col);
}

Ref<PieceGraphics> BoardContainer::getPieceGraphics(const Ref<Piece>& piece) const {
  return position_->getPieceGraphics(piece);
}

}  // namespace bg
